namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UINewDevil : UIPanelBase<UIPanelControl, UIDataInfoBase>;

/// <summary>One devil in the training window.</summary>
public sealed class DevilColumn : Component
{
    [Field] Label level = null!;
    [Field] Label effect = null!;
    [Field] Slider bar = null!;
    [Field] Label progress = null!;
    [Field] Label chance = null!;
    [Field] SceneObject certain = null!;
    [Field] Label autoCaption = null!;

    public void Show(Devil devil, gs2c_get_smalldevil_data record, bool isAuto)
    {
        int done = devil.Progress(record);
        level.Text = $"Lv.{devil.Level(record)}";
        effect.Text = $"{devil.Effect}:  {devil.Level(record) * devil.PercentPerLevel}%";
        bar.Value = Math.Min(1, (float)done / Devil.FullProgress);
        progress.Text = $"{done}/{Devil.FullProgress}";
        chance.Text = FormattableString.Invariant($"当前成功率: {Devil.Chance(done):0.#}%");
        certain.Active = done >= Devil.FullProgress;
        autoCaption.Text = isAuto ? "取消自动" : "自动修炼";
    }
}

/// <summary>The training window: training by hand or up to a chosen level, the milestones and the title.</summary>
public sealed class UINewDevilPanel : GrowthPage
{
    const float AutoPauseSeconds = 0.2f;

    [Field] List<Toggle> tabs = [];
    [Field] List<SceneObject> pages = [];
    [Field] List<DevilColumn> columns = [];
    [Field] Label summary = null!;
    [Field] CostLine cost = null!;
    [Field] Label costText = null!;
    [Field] SubstituteTicks substitutes = null!;
    [Field] Label milestone = null!;
    [Field] AnimationExcelController titleEmblem = null!;
    [Field] AttributeList titleAttributes = null!;
    [Field] SceneObject dialog = null!;
    [Field] Label dialogText = null!;
    [Field] CountPicker target = null!;
    [Field] ResultEffect success = null!;
    [Field] ResultEffect failure = null!;

    Devil _selected = Devil.All[0];

    /// <summary>The level at which automatic training ends; null while it is off.</summary>
    int? curZidongSetNum;

    /// <summary>The attempt whose answer is outstanding.</summary>
    (Devil Devil, int Level)? _attempt;

    /// <summary>Another devil was pressed meanwhile: it is trained after that answer.</summary>
    bool _hasNext;

    /// <summary>The time-out of that attempt, or the pause before the next automatic one.</summary>
    DelayedCall? _timer;

    static bool IsTraining =>
        SentRequests.IsDue(static request => request is c2gs_npc_operator { operator_type: (int)NpcOperation.TrainDevil });
    static gs2c_get_smalldevil_data Record => Devils.instance.Record ?? new();
    static int Material => Cells.Numbers(Devils.Cost).LastOrDefault(entry => entry[0] != (int)Currency_Type.Coin)?[0] ?? 0;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.DevilsChanged, ShowSmallDevilAttrLev);
        Listen(UIEventEnum.RequestsRefused, TrainNext);
        Listen(UIEventEnum.GrowthRefused, OnGrowthRefused);
        this.AskWhileShown(Devils.instance.Ask);
        substitutes.Forget();
        dialog.Active = false;
        tabs[0].SetQuietly(true);
        leftBtnClick(0);
        DrawRules();
        base.OnEnabled();
    }

    protected override void OnDisabled() => GiveUp();

    protected override void Draw()
    {
        var record = Record;
        for (int i = 0; i < columns.Count; i++)
            columns[i].Show(Devil.All[i], record, curZidongSetNum is not null && Devil.All[i] == _selected);
        int lowest = Devil.All.Min(devil => devil.Level(record)), highest = Devil.All.Max(devil => devil.Level(record));
        summary.Text = $"当前所有神魔最低[00ff00]{lowest}[-]级，最高[00ff00]{highest}[-]级，额外获得攻魔道：[00ff00]+{Devils.ExtraAttack(lowest, highest)}[-]";
        FunctionDetailTip.SetMatGrid(cost, Devils.Cost);
        substitutes.Show([Material]);
        int spent = substitutes.Suffix.Length > 0 ? ReplaceGlodDefManager.GetDataByID(Material)!.m_type : Material;
        costText.Text = $"消耗[00ff00]{ItemDefManager.NameOf(spent)}[-]自动修炼神魔之体";
    }

    void DrawRules()
    {
        Rows.Fill(milestone, Devils.Milestones, static (label, entry) => label.Text =
            $"所有神魔均达[00ff00]{entry[0]}[-]级攻魔道下限+[32DEF3]{entry[1]}[-],最高为[00ff00]{entry[0]}[-]级攻魔道上限+[32DEF3]{entry[2]}[-]");
        var title = TitleDefManager.GetDataByID(Helpers.globalVariable?.m_shenmo_chenghao ?? 0);
        titleEmblem.SwitchSprite(title?.m_icon ?? "");
        titleAttributes.Show(Reincarnation.GetAttrStrList(title?.m_attribute ?? "", isZero: false));
    }

    void leftBtnClick(int index)
    {
        for (int i = 0; i < pages.Count; i++)
            pages[i].Active = i == index;
    }

    void toggleFunc() => Redraw();

    /// <summary>While automatic training runs, it goes on with this devil.</summary>
    void UpLevelBtnClick(int index)
    {
        if (Select(index))
            TrainSelected();
    }

    /// <summary>Stops automatic training, and offers a new target.</summary>
    void ZidongUpLevelBtnClick(int index)
    {
        StopAuto();
        if (!Select(index))
            return;
        int least = _selected.Level(Record) + 1;
        dialogText.Text = $"{_selected.Name}升到";
        target.Set(least, least, Devil.TopLevel);
        dialog.Active = true;
    }

    void CloseZidongUpLevelPanel() => dialog.Active = false;

    void StartZidongUpLevel()
    {
        if (!target.CheckText())
            return;
        dialog.Active = false;

        // An earlier attempt may have reached it while he was being asked.
        if (_selected.Level(Record) >= target.Value)
            return;
        curZidongSetNum = target.Value;
        Redraw();
        TrainSelected();
    }

    /// <summary>False, with a tip, for a devil at its top level.</summary>
    bool Select(int index)
    {
        if (Devil.All[index].Level(Record) >= Devil.TopLevel)
        {
            GrowthTips.Show(Helpers.Language(TopLevelText));
            return false;
        }
        _selected = Devil.All[index];
        Redraw();
        return true;
    }

    /// <summary>An attempt of another devil is answered first.</summary>
    void TrainSelected()
    {
        _hasNext = IsTraining && _attempt?.Devil != _selected;
        if (!_hasNext)
            Train();
    }

    void Train()
    {
        if (substitutes.Suffix.Length == 0 && !SynthesisDefManager.IsMatEnough(Devils.Cost, notify: true))
        {
            StopAuto();
            return;
        }
        if (!QieGe.SendNpcOptMsg(NpcOperation.TrainDevil, $"{_selected.Code}{substitutes.Suffix}"))
            return;
        _attempt = (_selected, _selected.Level(Record));
        _timer?.Cancel();
        _timer = After((float)SentRequests.TimeoutSeconds, GiveUp, real: true);
    }

    void ShowSmallDevilAttrLev()
    {
        Redraw();
        if (_attempt is not var (devil, before))
        {
            // It may answer an attempt from before the page was opened, or the page's question after a lost connection.
            if (!IsTraining)
                TrainOn();
            return;
        }
        // The window and the red dot ask for the record too. After a lost connection theirs is the only answer.
        if (IsTraining && SentRequests.Answered is c2gs_npc_operator { operator_type: (int)NpcOperation.AskDevils })
        {
            _attempt = (devil, devil.Level(Record));
            return;
        }
        _attempt = null;
        var (effect, other) = devil.Level(Record) > before ? (success, failure) : (failure, success);
        other.Remove();
        effect.Owner.Position = effect.Owner.Position with { X = columns[Array.IndexOf(Devil.All, devil)].Owner.Position.X };
        effect.Play();
        TrainOn();
    }

    void TrainOn()
    {
        _timer?.Cancel();
        if (_hasNext)
            TrainNext();
        else if (_selected.Level(Record) < curZidongSetNum)
            _timer = After(AutoPauseSeconds, Train);
        else
            StopAuto();
    }

    void TrainNext()
    {
        if (!_hasNext)
            return;
        _hasNext = false;
        Train();
    }

    /// <summary>The next devil may be under way already.</summary>
    void OnGrowthRefused()
    {
        if (!IsTraining)
            GiveUp();
    }

    /// <summary>The attempt was refused or has timed out.</summary>
    void GiveUp()
    {
        _attempt = null;
        StopAuto();
    }

    void StopAuto()
    {
        curZidongSetNum = null;
        _hasNext = false;
        if (_attempt is null)
            _timer?.Cancel();
        Redraw();
    }
}
