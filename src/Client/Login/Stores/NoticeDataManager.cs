using System.Text.Json.Serialization;

namespace Willowgate;

/// <summary>An announcement. `state`: 1 hot, 2 new.</summary>
public sealed record NoticeData(
    [property: JsonPropertyName("sort")] int sort,
    [property: JsonPropertyName("title")] string title = "",
    [property: JsonPropertyName("content")] string content = "",
    [property: JsonPropertyName("state")] int state = 0);

public sealed record ResponseNotice([property: JsonPropertyName("list")] List<NoticeData> list);

/// <summary>The announcements, in their order.</summary>
public sealed class NoticeDataManager : SingleInstance<NoticeDataManager>
{
    const float TimeoutSeconds = 30;

    public List<NoticeData> notice { get; } = [];

    /// <summary>They have not yet opened automatically in this run.</summary>
    public bool m_first = true;

    /// <summary>Downloads them again. The list stays when the answer is missing or unreadable.</summary>
    public async Task<bool> Fetch()
    {
        if (Define.NoticeUrl.Length == 0 || await Http.Get(Define.NoticeUrl, TimeoutSeconds) is not { Ok: true } call)
            return false;
        return Read(call.Text);
    }

    internal bool Read(string body)
    {
        var entries = body.Length > 0 ? ServiceJson.Read<ResponseNotice>(body)?.list : [];
        if (entries is null)
        {
            Log.Error("The announcements cannot be read");
            return false;
        }
        notice.Clear();
        notice.AddRange(entries.OfType<NoticeData>().OrderBy(static entry => entry.sort));
        return true;
    }
}
