namespace Willowgate;

public partial class EventDeleManager
{
    /// <summary>The refined attributes of a soul have come.</summary>
    public Action<gs2c_binhun_xilian>? gs2CBinhunXilianEvent;
}

/// <summary>The refine page: a soul's random attributes, and beside them those of the last refine until they are adopted.</summary>
public sealed class UIBinghunXilianPanel : GrowthPage
{
    const float AskAgainSeconds = 5;

    [Field] GrowthStage stage = null!;
    [Field] GrowthBody body = null!;
    [Field] AttributeList replacements = null!;
    [Field] SubstituteTicks substitutes = null!;
    [Field] Button refineBtn = null!;
    [Field] SceneObject changeBtn = null!;
    [Field] SceneObject maxAttrTips = null!;
    [Field] Label maxAttrLabel = null!;

    /// <summary>Null while the answer for the selected soul is pending.</summary>
    gs2c_binhun_xilian? curData;
    DelayedCall? _askAgain;

    WeaponSoul Soul => Owner.Above<UIBinghunPanel>()!.Soul;
    Attribute_summaryDef? Row => Attribute_summaryDefManager.GetMaxDataByType(Soul.Function(SoulLine.Refine));

    [MessageHandler]
    static void Processergs2c_binhun_xilian(gs2c_binhun_xilian message) => EventDeleManager.instance.gs2CBinhunXilianEvent?.Invoke(message);

    static List<string> Lines(List<properity>? attributes) =>
        [.. (attributes ?? []).Select(static entry => Item.RerolledText(entry.id, entry.value))];

    protected override void OnCreated() => ListenAlways(UIEventEnum.SoulSelected, () => substitutes.Forget());

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.SoulSelected, closeMaxAttrTips);
        Listen(UIEventEnum.SoulSelected, InitEquipInfo);
        Listen(() => ref EventDeleManager.instance.gs2CBinhunXilianEvent, BinghunDataInfo);
        closeMaxAttrTips();
        this.AskWhileShown(InitEquipInfo);
        base.OnEnabled();
    }

    protected override void OnDisabled() => _askAgain?.Cancel();

    /// <summary>For controls of the template, and scripts.</summary>
    public void UpStartRef(int _) => Redraw();

    void InitEquipInfo()
    {
        curData = null;
        _askAgain?.Cancel();
        _askAgain = After(AskAgainSeconds, InitEquipInfo, real: true);
        GatewayClient.Inst.Send(new c2gs_get_binhun_xilain { type = Soul.Number });
        Redraw();
    }

    void BinghunDataInfo(gs2c_binhun_xilian message)
    {
        if (message.type != Soul.Number)
            return;
        curData = message;
        _askAgain?.Cancel();
        Redraw();
    }

    protected override void Draw()
    {
        int function = Soul.Function(SoulLine.Refine);
        var offered = curData?.replace_properitys ?? [];
        string locked = $"{FunctionDefManager.GetDataByID(function)?.m_name}{WeaponSoul.StageNeeded(SoulLine.Refine)}阶后可洗炼";
        stage.Show(function, "", Soul.Icon);
        substitutes.Show(Row is null ? [] : Soul.EntryOf(Helpers.globalVariable?.m_binhun_xilian_replace));
        body.Show(new()
        {
            NowCaption = curData is { current_properitys.Count: 0 } ? "暂无洗炼属性" : "当前属性",
            Now = Lines(curData?.current_properitys),
            NextCaption = "洗炼结果",
            Next = offered.Count > 0 ? Lines(offered) : null,
            NextNotice = Row is null ? "暂未开放" : "尚未洗炼",
            Condition = Soul.IsUnlocked(SoulLine.Refine) ? "" : Judged(locked, isMet: false),
            Cost = Row?.m_consume,
            Action = Row is null ? null : "洗炼",
        });
        refineBtn.Usable = curData is not null;
        changeBtn.Active = offered.Count > 0;
        for (int i = 0; i < offered.Count; i++)
        {
            int change =
                offered[i].value.CompareTo(curData!.current_properitys.Find(entry => entry.id == offered[i].id)?.value ?? int.MinValue);
            var row = replacements.RowAt(i);
            row.Child("up")!.Active = change > 0;
            row.Child("equal")!.Active = change == 0;
            row.Child("down")!.Active = change < 0;
        }
    }

    /// <summary>The highest value that refining can give, a line for each attribute.</summary>
    string GetRandAttValue() => string.Join('\n', Soul.EntryOf(Helpers.globalVariable?.m_binhunilanproperly).Chunk(3)
        .Where(group => group.Length == 3 && AttributeDefManager.GetDataByID(group[0]) is not null)
        .Select(group => Item.RerolledText(group[0], group[2], "")));

    void showMaxAttrTips()
    {
        maxAttrLabel.Text = GetRandAttValue();
        maxAttrTips.Active = true;
    }

    void closeMaxAttrTips() => maxAttrTips.Active = false;

    void OnClickUpLevel()
    {
        if (!Soul.IsUnlocked(SoulLine.Refine))
            GrowthTips.Show(GrowthTips.Format(SoulPage.StageNeededText, WeaponSoul.StageNeeded(SoulLine.Refine)));
        else if (Row is { } row)
            Send(row.m_id);
    }

    void ChangeBtnClick() => Send((int)SoulRefining.Adopt);

    void Send(int row)
    {
        if (curData is not null)
            QieGe.SendNpcOptMsg(NpcOperation.RefineSoul, $"{Soul.Number};{row}{substitutes.Suffix}");
    }
}
