namespace Willowgate;

/// <summary>A page that draws itself anew, once a frame at most, whenever growth, bag, money or level change while it is shown.</summary>
public abstract class GrowthPage : Component
{
    protected const int TopLevelText = 920523;

    /// <summary>The reminder of the main screen that showing this page switches off.</summary>
    protected virtual BottomRemindType Reminder => BottomRemindType.None;

    protected static bool IsOwn => !LookedAtPlayer.IsShown;

    /// <summary>Green when a condition is met, else red.</summary>
    protected static string Judged(string text, bool isMet) => $"[{(isMet ? "09E127" : "FF0000")}]{text}[-]";

    /// <summary>Sets every widget.</summary>
    protected abstract void Draw();

    protected void Redraw() => RedrawLate(Draw);

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.GrowthChanged, Redraw);
        Listen(UIEventEnum.RankChanged, _ => Redraw());
        Listen(UIEventEnum.GrowthRefused, Redraw);
        Listen(UIEventEnum.BagChanged, Redraw);
        Listen(UIEventEnum.HeroLevel, Redraw);
        Listen(() => ref EventDeleManager.instance.player_data, _ => Redraw());
        Draw();
        if (IsOwn && Reminder != BottomRemindType.None)
            EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(Reminder, false);
    }
}

/// <summary>A page that shows one ladder and asks the server for its next step.</summary>
public abstract class LadderPage : GrowthPage
{
    const int RebirthNeededText = 31000317;

    [Field] protected GrowthStage stage = null!;
    [Field] protected GrowthBody body = null!;
    [Field] protected ResultEffect success = null!;

    (int Line, Ladder Ladder)? _drawn;

    /// <summary>The function id of the shown line.</summary>
    protected virtual int Function => 0;

    protected virtual Ladder Ladder => Ladder.OfShown(Function);
    protected virtual string ActionCaption => "升级";

    /// <summary>False where substitutes may cover what is missing.</summary>
    protected virtual bool ChecksCost => true;

    protected virtual string NowCaption(int level) => $"当前等级:  {level}";
    protected virtual string NextCaption(int level) => $"下一等级:  {level}";

    /// <summary>Attributes are written as on an item's tip, without a plus sign and without buffs.</summary>
    protected virtual bool UsesItemFormat => false;

    protected virtual List<string> Lines(GrowthStep step) =>
        UsesItemFormat
            ? FunctionDetailTip.AttributeLines(step.Attributes)
            : Reincarnation.GetAttrStrList(step.Attributes, isZero: false, step.BuffText());

    List<string> ZeroLines(string cell) =>
        UsesItemFormat ? FunctionDetailTip.ZeroLines(cell) : Reincarnation.GetAttrStrList(cell, isZero: true);

    /// <summary>Some lines read their one condition as rebirths, whatever its kind.</summary>
    protected virtual int RebirthsNeeded(GrowthStep next) => next.Needed(Condition_Type.Rebirth);

    protected virtual string ConditionText(GrowthStep next) =>
        RebirthsNeeded(next) > 0 ? Judged(RebirthText(next), Refusal(next) is null) : "";

    /// <summary>Why the hero may not take the step, the cost apart; null when he may.</summary>
    protected virtual string? Refusal(GrowthStep next) => Helpers.PlayerInfo.m_reinLev < RebirthsNeeded(next) ? RebirthText(next) : null;

    protected virtual void Send(GrowthStep next) => QieGe.SendNpcOptMsg(NpcOperation.RaiseLine, $"{next.Id}");

    protected virtual void DrawStage(Ladder ladder) => stage.Show(Function, LevelLabel(ladder, "阶"));

    protected static string LevelLabel(Ladder ladder, string unit) => ladder.Level > 0 ? $"{ladder.Level}{unit}" : "";

    string RebirthText(GrowthStep next) => GrowthTips.Format(RebirthNeededText, RebirthsNeeded(next));

    protected override void OnEnabled()
    {
        _drawn = null;
        base.OnEnabled();
    }

    protected override void Draw()
    {
        var ladder = Ladder;
        if (_drawn is var (line, before) && line == Function && (before.Level < ladder.Level || (ladder.IsBegun && !before.IsBegun)))
            success.Play();
        else if (_drawn?.Line != Function)
            success.Remove();
        _drawn = (Function, ladder);
        DrawStage(ladder);
        body.Show(View(ladder));
    }

    protected virtual GrowthView View(Ladder ladder)
    {
        var view = new GrowthView
        {
            NowCaption = NowCaption(ladder.Level),
            Now = ladder.Current is { } current ? Lines(current) : ZeroLines(ladder.Next?.Attributes ?? ""),
        };
        if (ladder.Next is not { } next)
            return ladder.IsEmpty ? view with { NextNotice = "暂未开放" } : view;
        view = view with { NextCaption = NextCaption(next.Level), Next = Lines(next) };
        if (!IsOwn)
            return view;
        string rate = Attribute_summaryDefManager.GetDataByID(next.Id) is { m_success_rate: > 0 and < 100 } row && row.m_tipy == Function
            ? $"    成功率:{row.m_success_rate}%"
            : "";
        string condition = (ConditionText(next) + rate).TrimStart();
        return view with
        {
            Condition = condition,
            Cost = next.Cost,
            Action = ActionCaption,
            HasDot = ladder.CanRise && Refusal(next) is null
        };
    }

    public virtual void OnClickUpLevel()
    {
        if (Ladder.Next is not { } next)
            GrowthTips.Show(Helpers.Language(TopLevelText));
        else if (Refusal(next) is { } refusal)
            GrowthTips.Show(refusal);
        else if (!ChecksCost || SynthesisDefManager.IsPriceMet(next.Cost, notify: true))
            Send(next);
    }
}

/// <summary>A whole page for the one line that its template names, with ten pips.</summary>
public sealed class NpcFuncUpLevCommon : LadderPage
{
    [Field] int curFuncID = 0;
    [Field] StarRow levSprite = null!;

    protected override int Function => curFuncID;

    public void SetFunctionId(int function)
    {
        curFuncID = function;
        Redraw();
    }

    /// <summary>The pips follow the row's id.</summary>
    protected override void DrawStage(Ladder ladder)
    {
        stage.Show(Function, $"{ladder.Level}");
        levSprite.Show(StarRow.LitOfTen(ladder.Current?.Id ?? 0));
    }

    /// <summary>The button stays at the top level, and says why nothing happens.</summary>
    protected override GrowthView View(Ladder ladder) => base.View(ladder) with { Action = ladder.IsEmpty ? null : ActionCaption };

    public override void OnClickUpLevel()
    {
        if (Ladder.Next is null)
            GrowthTips.Show("您已升至满级");
        else
            base.OnClickUpLevel();
    }
}
