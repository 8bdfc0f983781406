using System.Globalization;
using System.Text.Json;

namespace Willowgate;

/// <summary>When a server opens, in seconds of Unix time.</summary>
public readonly record struct OpenServerData(long time, string name);

/// <summary>The servers that open soon. Hidden while there are none.</summary>
public sealed class OpenServerList : Component
{
    const float TimeoutSeconds = 30;

    [Field] SceneObject board = null!;
    [Field] SceneObject row = null!;

    protected override async void OnEnabled()
    {
        board.Active = false;
        if (Define.OpenServerListUrl.Length == 0 || await Http.Get(Define.OpenServerListUrl, TimeoutSeconds) is not { Ok: true } call
            || !IsAlive)
            return;
        Flush(Read(call.Text));
    }

    /// <summary>Sorted by time. A key that is no 32-bit number of seconds is skipped.</summary>
    internal static List<OpenServerData> Read(string body)
    {
        var list = new List<OpenServerData>();
        try
        {
            if (body.Length > 0 && JsonDocument.Parse(body).RootElement is { ValueKind: JsonValueKind.Object } root
                && root.TryGetProperty("data", out var data) && data.ValueKind == JsonValueKind.Object)
                foreach (var entry in data.EnumerateObject())
                    if (int.TryParse(entry.Name, NumberStyles.None, CultureInfo.InvariantCulture, out int time))
                        list.Add(new(time, $"{entry.Value}"));
        }
        catch (JsonException)
        {
            Log.Error("The list of openings cannot be read");
        }
        list.Sort(static (a, b) => a.time.CompareTo(b.time));
        return list;
    }

    void Flush(List<OpenServerData> openings)
    {
        board.Active = openings.Count > 0;
        for (int i = 0; i < openings.Count; i++)
        {
            var (line, moment) = (Rows.Take(row, i), Helpers.DateOf(openings[i].time));
            Write(line, "day", moment.ToString("MM月dd", CultureInfo.InvariantCulture));
            Write(line, "time", moment.ToString("HH:mm", CultureInfo.InvariantCulture));
            Write(line, "name", openings[i].name);
        }
        Rows.HideFrom(row, openings.Count);
    }

    static void Write(SceneObject line, string name, string text) => line.Child(name)!.Get<Label>()!.Text = text;
}
