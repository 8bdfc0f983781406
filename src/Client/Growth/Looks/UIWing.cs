namespace Willowgate;

/// <summary>The window of wings (command "1") and mounts ("2").</summary>
[Window(FullScreen = true, ScaleBack = true)]
public sealed class UIWing : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    [Own] public WingLine Line { get; private set; } = WingLine.Wings;

    public override void SetCommand(string Command)
    {
        Line = Command.Trim() == $"{WingLine.Mounts.Type}" ? WingLine.Mounts : WingLine.Wings;
        m_meshController?.Owner.Get<UIWingInfo>()?.OpenUI();
    }
}

/// <summary>Activates, trains, browses and shows the line of its window.</summary>
public sealed class UIWingInfo : GrowthPage
{
    const int RowsPerGrade = 10;

    [Field] Label title = null!;
    [Field] GrowthStage stage = null!;
    [Field] GrowthBody body = null!;
    [Field] ModelPreview preview = null!;
    [Field] Vector3 mountAngles = default;
    [Field] float mountScale = 1;
    [Field] StarRow starSp = null!;
    [Field] SceneObject left = null!;
    [Field] SceneObject right = null!;
    [Field] Toggle isUseTog = null!;
    [Field] Toggle isShowWing = null!;
    [Field] ResultEffect success = null!;

    /// <summary>A row of another grade than the owned one, while the player browses.</summary>
    ChibangDef? _browsed;
    ChibangDef? _drawnOwned;

    WingLine Line => Owner.Above<UIWing>()?.Line ?? WingLine.Wings;
    ChibangDef? curDef => _browsed ?? Line.Owned ?? Line.Row(Line.FirstRow);

    /// <summary>The last row of the grade before.</summary>
    ChibangDef? PreviousGrade => curDef is { } row ? Line.Row(row.m_id - row.m_id % RowsPerGrade - 1) : null;

    /// <summary>The first row of the grade after.</summary>
    ChibangDef? NextGrade => curDef is { } row ? Line.Row(row.m_id - row.m_id % RowsPerGrade + RowsPerGrade) : null;

    static string StepName(ChibangDef row) => $"{row.m_grade}阶{row.m_level}星";
    static List<string> Lines(ChibangDef row) => FunctionDetailTip.AttributeLines(row.m_rpg_add, row.m_speed);

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.WingsAnswered, Redraw);
        (_browsed, _drawnOwned) = (null, Line.Owned);
        base.OnEnabled();
    }

    public void OpenUI()
    {
        (_browsed, _drawnOwned) = (null, Line.Owned);
        Draw();
    }

    protected override void Draw()
    {
        var (line, owned) = (Line, Line.Owned);
        if (owned?.m_id > (_drawnOwned?.m_id ?? 0))
        {
            _browsed = null;
            success.Play();
        }
        _drawnOwned = owned;

        var row = curDef;
        title.Text = line.Title;
        left.Active = PreviousGrade is not null;
        right.Active = NextGrade is not null;
        stage.Show("", row is null ? "" : Helpers.Language(row.m_name), row is null ? "" : $"{row.m_grade}阶", "");
        starSp.Show(owned is null || row?.m_id > owned.m_id ? 0 : row == owned ? owned.m_level : StarRow.Ten);
        DrawTick(isUseTog, isShown: owned?.m_id >= row?.m_id, isOn: line.Worn?.m_grade == row?.m_grade, $"是否展示该{line.Noun}");
        DrawTick(isShowWing, isShown: owned is not null, isOn: line.Worn is not null, line.IsMount ? "骑乘坐骑" : "显示神翼");
        DrawPreview(row);
        body.Show(row is null ? new() { NextNotice = "暂未开放" } : View(row, owned));
    }

    static void DrawTick(Toggle tick, bool isShown, bool isOn, string caption)
    {
        tick.Owner.Active = isShown;
        tick.SetQuietly(isOn);
        tick.Owner.Below<Label>()!.Text = caption;
    }

    void DrawPreview(ChibangDef? row)
    {
        var hero = Helpers.PlayerInfo;
        if (row is null)
            preview.Clear();
        else if (Line.IsMount)
            preview.ShowModel(row.m_meshName, ResourceType.DownMountRes, angles: mountAngles, scale: mountScale);
        else
            preview.ShowPlayer((int)hero.m_career, hero.m_sex, hero.m_configID, weapon: 0, row.m_id);
    }

    GrowthView View(ChibangDef row, ChibangDef? owned)
    {
        if (owned is null)
            return new()
            {
                NowCaption = "未激活", Now = FunctionDetailTip.ZeroLines(row.m_rpg_add), NextCaption = StepName(row), Next = Lines(row),
                Condition = Line.HasLevel ? "" : Judged(Helpers.Language(Line.LevelTooLowText), isMet: false), Action = "激活",
                HasDot = Line.CanRise,
            };
        var view = new GrowthView { NowCaption = $"当前:  {StepName(owned)}", Now = Lines(owned) };
        if (row != owned)
            return view with
            {
                NextCaption = $"预览:  {StepName(row)}",
                Next = Lines(row),
                Condition = row.m_id > owned.m_id ? $"升到{row.m_grade}阶后可用" : ""
            };
        return Line.Row(owned.m_id + 1) is not { } next ? view : view with
        {
            NextCaption = $"下一级:  {StepName(next)}",
            Next = Lines(next),
            Cost = owned.m_cost_item,
            Action = owned.m_level == RowsPerGrade ? "进阶" : "升星",
            HasDot = Line.CanRise,
        };
    }

    void ClickLeft() => Browse(PreviousGrade);
    void ClickRight() => Browse(NextGrade);

    void Browse(ChibangDef? row)
    {
        if (row is null)
            return;
        _browsed = row.m_grade == (Line.Owned ?? Line.Row(Line.FirstRow))?.m_grade ? null : row;
        Draw();
    }

    void OnClickUpLevel()
    {
        if (Line.Owned is { } owned)
            ClickUpLev(owned);
        else
            ClickActive();
    }

    void ClickActive()
    {
        if (!CharacterBase.IsCanUseWing(Line.Type))
            UIMessageNew.AddString("该场景无法使用该操作");
        else if (!Line.HasLevel)
            GrowthTips.Show(Helpers.Language(Line.LevelTooLowText));
        else
            QieGe.SendNpcOptMsg(Line.ActivateOperation, $"{Line.FirstRow}");
    }

    void ClickUpLev(ChibangDef owned)
    {
        if (SynthesisDefManager.IsPriceMet(owned.m_cost_item, notify: true))
            QieGe.SendNpcOptMsg(NpcOperation.TrainLook, $"{Line.Type}");
        else if (Cells.Numbers(owned.m_cost_item, least: 2) is [[var material, var needed, .. var binding], ..])
            UIManager.instance.OpenUI<VipBuyItemPanel>()
                .SetCurBuyNum(Line.QuickBuyRow, needed - ItemManager.instance.GetPackageIDItemNum(material, binding.FirstOrDefault()));
    }

    void ClickUse() => Wear(isUseTog.Value ? curDef : null);
    void ClickShowWingTog() => Wear(Line.Worn is null ? Line.Owned : null);

    /// <summary>Null takes it off. The ticks go back to what the record says until the server has answered.</summary>
    void Wear(ChibangDef? row)
    {
        Redraw();
        if (row is not null && Line.IsMount && Helpers.instance.CannotUseMountByMap)
            GrowthTips.Show("此场景不能骑马");
        else if (row is not null && Line.IsMount && IHeroUnit.Current.IsAutoFighting)
            GrowthTips.Show("自动战斗中不能骑马");
        else
            QieGe.SendNpcOptMsg(Line.ShowOperation, $"{row?.m_id ?? 0}");
    }
}
