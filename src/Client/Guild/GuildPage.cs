namespace Willowgate;

/// <summary>A page of the guild window. It draws when it is shown, and once a frame after the guild's data
/// or its own subject has changed.</summary>
public abstract class GuildPage : Component
{
    protected static GuildInfo Guild => GuildInfo.instance;

    /// <summary>The event of its own subject.</summary>
    protected virtual UIEvent? Subject => null;

    /// <summary>Before the first drawing of each showing.</summary>
    protected virtual void OnShown() { }

    /// <summary>Asks the server for what the page shows; again after a lost connection.</summary>
    protected virtual void Ask() { }

    protected abstract void Draw();

    protected void Invalidate() => RedrawLate(Draw);

    protected sealed override void OnEnabled()
    {
        Listen(UIEventEnum.GuildDataChanged, Invalidate);
        if (Subject is { } subject)
            Listen(subject, Invalidate);
        OnShown();
        this.AskWhileShown(Ask);
        Draw();
    }

    /// <summary>Fills a list and shows `empty` when it has no entry.</summary>
    protected static void Fill<TRow, T>(TRow first, IReadOnlyList<T> entries, Action<TRow, T> fill, SceneObject? empty)
        where TRow : Component
    {
        Rows.Fill(first, entries, fill);
        first.Owner.Parent!.Get<Grid>()!.Layout();
        first.Owner.Above<ScrollView>()?.Restrict(atOnce: true);
        empty?.Active = entries.Count == 0;
    }

    /// <summary>Opens the rules dialog on a title and its paragraphs, all language ids.</summary>
    protected static void ShowRules(int title, params int[] paragraphs) => UIManager.instance.OpenUI<UIRuleObjTips>()
        .OpenRule($"【{Helpers.Language(title)}】\n{string.Join('\n', paragraphs.Select(text => Helpers.Language(text)))}");
}

/// <summary>Texts that several pages show.</summary>
static class GuildTexts
{
    const int LevelText = 600057, LeaderText = 600014, ViceLeaderText = 600015, MemberText = 600016;
    const int OnlineText = 600059, DaysText = 600075, HoursText = 600076, MinutesText = 600077, SecondsText = 600078;
    const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    public static string Level(int level) => GuildDialog.Text(LevelText, level);

    /// <summary>Without the colour that `GuildInfo.GetRoleName` gives it.</summary>
    public static string Role(int role) =>
        Helpers.Language(role switch { GuildRole.Leader => LeaderText, GuildRole.ViceLeader => ViceLeaderText, _ => MemberText });

    /// <summary>On light ground: the officers in their colours, which for a member would be white.</summary>
    public static string RoleOnLight(int role) =>
        role is GuildRole.Leader or GuildRole.ViceLeader ? GuildInfo.GetRoleName(role) : Role(role);

    public static string LastOnline(GuildMemberInfo member) => member.m_online switch
    {
        _ when member.IsOnline => Helpers.Language(OnlineText),
        >= Day and var seconds => GuildDialog.Text(DaysText, seconds / Day),
        >= Hour and var seconds => GuildDialog.Text(HoursText, seconds / Hour),
        >= Minute and var seconds => GuildDialog.Text(MinutesText, seconds / Minute),
        var seconds => GuildDialog.Text(SecondsText, Math.Max(seconds, 0)),
    };
}
