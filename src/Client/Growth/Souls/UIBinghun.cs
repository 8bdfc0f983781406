namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Another soul was selected in the weapon soul window.</summary>
    public static readonly UIEvent SoulSelected = new(21015);
}

[Window(FullScreen = true)]
public sealed class UIBinghun : UIPanelBase<UIBinghunPanel, UIDataInfoBase>;

/// <summary>The tabs of the weapon soul window: four souls at the side, four pages on top.</summary>
public sealed class UIBinghunPanel : UIPanelControl
{
    [Field] List<Toggle> leftGridList = [];
    [Field] List<Toggle> rightGridList = [];
    [Field] List<SceneObject> panelList = [];

    [Own] public WeaponSoul Soul { get; private set; } = WeaponSoul.All[0];

    protected override void OnEnabled() => Listen(UIEventEnum.SoulDotChanged, SetRightRedState);

    public override void Show()
    {
        foreach (var soul in WeaponSoul.All)
            ((Label)leftGridList[soul.Index].Caption!).Text = FunctionDefManager.GetDataByID(soul.Function(SoulLine.Stage))?.m_name ?? "";
        if (!UIManager.instance.IsReturning)
        {
            leftGridList[0].SetQuietly(true);
            rightGridList[0].SetQuietly(true);
            leftBtnClick(0);
        }
        rightBtnClick(rightGridList.FindIndex(static tab => tab.Value));
        SetRightRedState();
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Binghun, false);
    }

    public override void Hide() => panelList.ForEach(page => page.Active = false);

    void SetRightRedState()
    {
        for (int i = 0; i < rightGridList.Count; i++)
            rightGridList[i].Owner.Child("dot")!.Active = RedDotManager.instance.Check(Soul.Dot((SoulLine)i));
    }

    void leftBtnClick(int index)
    {
        if (Soul.Index == index)
            return;
        Soul = WeaponSoul.All[index];
        UIEventManager.instance.OnEvent(UIEventEnum.SoulSelected);
        SetRightRedState();
    }

    void rightBtnClick(int index)
    {
        for (int i = 0; i < panelList.Count; i++)
            panelList[i].Active = i == index;
    }
}

/// <summary>A page for one line of the selected soul.</summary>
public abstract class SoulPage(SoulLine line, NpcOperation operation) : LadderPage
{
    public const int StageNeededText = 31000318;

    protected WeaponSoul Soul => Owner.Above<UIBinghunPanel>()!.Soul;
    protected override int Function => Soul.Function(line);

    /// <summary>What follows soul and row in the request.</summary>
    protected virtual string RequestSuffix => "";

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIEventEnum.SoulSelected, Draw);
    }

    protected override void Send(GrowthStep next) => QieGe.SendNpcOptMsg(operation, $"{Soul.Number};{next.Id}{RequestSuffix}");
}

public sealed class UIBinghunShengjiePanel() : SoulPage(SoulLine.Stage, NpcOperation.RaiseSoulStage)
{
    [Field] Sprite explanation = null!;

    protected override string ActionCaption => "进阶";
    protected override int RebirthsNeeded(GrowthStep next) => next.ConditionValue;
    protected override string NowCaption(int level) => $"当前阶数:  {level}";
    protected override string NextCaption(int level) => $"下一阶数:  {level}";

    protected override List<string> Lines(GrowthStep step)
    {
        string? cooldown = Helpers.globalVariable?.m_lingRenCd.Split(';').ElementAtOrDefault(step.Level - 1);
        return Reincarnation.GetAttrStrList(step.Attributes, isZero: false, step.BuffText($"冷却CD{cooldown}"));
    }

    protected override void DrawStage(Ladder ladder)
    {
        stage.Show(Function, LevelLabel(ladder, "阶"), Soul.Frames);
        explanation.Picture = $"shuoming{Soul.Number:00}";
        explanation.UseOwnSize();
    }
}

public sealed class UIBinghunShengjiPanel() : SoulPage(SoulLine.Level, NpcOperation.RaiseSoulLevel)
{
    /// <summary>This line compares its own level with the condition.</summary>
    protected override string? Refusal(GrowthStep next) =>
        Ladder.Level < next.ConditionValue ? GrowthTips.Format(StageNeededText, next.ConditionValue) : null;

    protected override string ConditionText(GrowthStep next) => Refusal(next) is { } refusal ? Judged(refusal, isMet: false) : "";
    protected override void DrawStage(Ladder ladder) => stage.Show(Function, LevelLabel(ladder, "级"), Soul.Frames);
}

public sealed class UIBinghunShengxingPanel() : SoulPage(SoulLine.Star, NpcOperation.RaiseSoulStar)
{
    const int StarsWithoutRows = 12;

    [Field] StarRow stars = null!;
    [Field] SubstituteTicks substitutes = null!;

    protected override string ActionCaption => "升星";
    protected override bool ChecksCost => false;
    protected override string RequestSuffix => substitutes.Suffix;
    protected override string NowCaption(int level) => $"当前星级:  {level}";
    protected override string NextCaption(int level) => $"下一星级:  {level}";

    protected override void OnCreated() => ListenAlways(UIEventEnum.SoulSelected, () => substitutes.Forget());

    protected override string? Refusal(GrowthStep next) =>
        Soul.IsUnlocked(SoulLine.Star)
            ? null
            : $"{FunctionDefManager.GetDataByID(Function)?.m_name}{WeaponSoul.StageNeeded(SoulLine.Star)}阶后可升星";

    protected override string ConditionText(GrowthStep next) => Refusal(next) is { } refusal ? Judged(refusal, isMet: false) : "";

    protected override void DrawStage(Ladder ladder)
    {
        stage.Show(Function, ladder.Level > 0 ? $"+{ladder.Level}" : "", Soul.Icon);
        stars.Show(ladder.Level, Attribute_summaryDefManager.GetMaxDataByType(Function)?.m_level ?? StarsWithoutRows);
        substitutes.Show(ladder.Next is null ? [] : Soul.EntryOf(Helpers.globalVariable?.m_binhun_shenxing_replace));
    }
}
