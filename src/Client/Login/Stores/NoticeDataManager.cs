using System.Text.Json.Serialization;

namespace Willowgate;

/// An announcement. `state`: 1 hot, 2 new.
public sealed record NoticeData(
    [property: JsonPropertyName("sort")] int sort,
    [property: JsonPropertyName("title")] string title = "",
    [property: JsonPropertyName("content")] string content = "",
    [property: JsonPropertyName("state")] int state = 0);

public sealed record ResponseNotice([property: JsonPropertyName("list")] List<NoticeData> list);

/// The announcements, in their order.
public sealed class NoticeDataManager : SingleInstance<NoticeDataManager>
{
    const float TimeoutSeconds = 30;

    public List<NoticeData> notice { get; } = [];

    /// They have not yet opened automatically in this run.
    public bool m_first = true;

    /// Downloads them again. The list stays when the answer is missing or unreadable.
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
