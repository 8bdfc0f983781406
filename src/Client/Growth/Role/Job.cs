namespace Willowgate;

/// <summary>The rank window. Opened from the role window it shows the same player as that.</summary>
[Window(FullScreen = true)]
public sealed class UIJob : UINpc
{
    public static void OpenOwn()
    {
        UICharacter.LookPlayerInfo = null;
        UIManager.instance.OpenUI<UIJob>();
    }

    public override void Hide()
    {
        base.Hide();
        UICharacter.ReleaseLookedAtPlayer();
    }
}

/// <summary>The rank page.</summary>
public sealed class Job : LadderPage
{
    const int RequestType = 8;

    protected override BottomRemindType Reminder => BottomRemindType.Job;
    protected override Ladder Ladder => Ladder.OfRank(LookedAtPlayer.Record?.guanzhi ?? Helpers.PlayerInfo.m_jobLev);
    protected override string ActionCaption => "晋升";

    public static string GetMonneyIconByType(Currency_Type type) => Enum.IsDefined(type) ? ItemManager.GetMonneySpriteByType(type) : "";

    static string NameOf(int rank) => OfficialtitleDefManager.GetDataByID(rank)?.m_current_ID ?? "暂无官职";

    protected override string NowCaption(int level) => $"当前官职:  {NameOf(level)}";
    protected override string NextCaption(int level) => $"下一官职:  {NameOf(level)}";
    protected override bool UsesItemFormat => true;

    protected override string ConditionText(GrowthStep next)
    {
        int level = next.Needed(Condition_Type.Level), rebirth = next.Needed(Condition_Type.Rebirth);
        bool isMet = Helpers.level >= level && Helpers.PlayerInfo.m_reinLev >= rebirth;
        return "晋升条件 " + (next.Condition.Length == 0 ? "无" : Judged(rebirth < 1 ? $"{level}级" : $"{rebirth}转{level}级", isMet));
    }

    /// <summary>The server judges the condition.</summary>
    protected override string? Refusal(GrowthStep next) => null;

    protected override void Send(GrowthStep next) => GatewayClient.Inst.Send(new c2gs_zhuan_sheng { type = RequestType });

    protected override void DrawStage(Ladder ladder) =>
        stage.Show(OfficialtitleDefManager.GetDataByID(ladder.Level)?.m_icon ?? "job.none", NameOf(ladder.Level), "", "积累功勋，步步高升。");
}
