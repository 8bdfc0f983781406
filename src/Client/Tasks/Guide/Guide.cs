namespace Willowgate;

/// <summary>The guide's overlay. Only `UGuideData` opens and closes it.</summary>
[Window(Band = WindowBand.Guide, Keep = true, Ready = nameof(UIEventEnum.GuideShow), Shown = nameof(UIEventEnum.GuideShow))]
public sealed class UIGuide : UIPanelBase<Guide, UIDataInfoBase>
{
    protected override void InitOver(bool loaded)
    {
        if (!loaded)
            UGuideData.instance.Abort();
    }
}

/// <summary>Darkens the screen, lifts the step's control above the mask and waits for its press. It never holds the player: a control that
/// is missing ends the step, and one that nobody presses is pressed.</summary>
public sealed class Guide : UIPanelControl
{
    public const string MissionPath = "Anchor(Left)/Mission_Party/MissionInterFace/Scroll List/List/task_1";
    public const string SkillSlotsPath = "Anchor(Center)/UISkill/UISkill(Clone)/SkillSlots/Slots";
    const string ActivatePath = "Anchor(Center)/UIWing/UIWing(Clone)/body/action";
    const string ReplacePath = "Anchor(Center)/UIForge/UIForge(Clone)/bench/payment/changeBtn";

    const float SearchSeconds = 3;

    /// <summary>The mask goes when the control is not there after this time, so that nobody looks at a
    /// dark screen with nothing to press.</summary>
    const float MaskedSearchSeconds = 0.5f;

    /// <summary>Whoever moves the mouse is about to press the control himself. A press that came too
    /// late would hit what lies behind it.</summary>
    const float SecondsAfterMove = 1;

    const int RebateText = 80000100, CoinsPerRecharge = 40000, SilverPerRecharge = 20000;

    /// <summary>Windows that stay usable when they open during a step.</summary>
    static readonly string[] s_dialogs = [nameof(UICommonHint), "UIEquipmentTips", "UISkillTips"];

    public float allTime = 5;

    [Field] SceneObject BlackBox = null!;
    [Field] SceneObject Birth = null!;
    [Field] SceneObject BeginBtn = null!;
    [Field] SceneObject NewGoods = null!;
    [Field] SceneObject UseBtn = null!;
    [Field] Label Neicefanli = null!;
    [Field] GuidePointer pointer = null!;

    readonly LiftedControl?[] _dialogs = new LiftedControl?[s_dialogs.Length];

    GuideDef? _step;
    SceneObject? _control;
    LiftedControl? _lifted, _skillSlots;
    Signal? _press;
    Listener? _addedListener;
    float curTime, _missingSeconds;
    Vector2 _pointer;
    bool _isWalking;

    static UGuideData Data => UGuideData.instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(UIEventEnum.GuideShow, ShowGuide);
        ListenAlways(UIEventEnum.GuideOver, OverGuide);
        ListenAlways(UIEventEnum.GuideSkillPlaced, OnPressTrue);
    }

    /// <summary>Every end of a step comes here, since the overlay is closed for it.</summary>
    protected override void OnDisabled() => Undo();

    void ShowGuide()
    {
        Undo();
        if (!Data.IsGuideIng || Data.CurrentGuideGroup is not { } step)
            return;
        _step = step;
        curTime = allTime;
        _missingSeconds = 0;
        Birth.Active = step.m_index == UGuideData.WelcomeStep;
        NewGoods.Active = step.m_index == UGuideData.RebateStep;
        if (NewGoods.Active)
        {
            long count = Data.RushValCount;
            Neicefanli.Text = string.Format(Helpers.Language(RebateText).Replace("/n", "\n"),
                count, count * CoinsPerRecharge, Data.RebateCount, count * SilverPerRecharge);
        }
        if (step.m_pos == MissionPath)
            UIEventManager.instance.OnEvent(UIEventEnum.MissionPartyOpen);
        // The tracker's own finger goes: one is enough.
        UIEventManager.instance.OnEvent(UIEventEnum.MainTaskHint, false);
        _control = Birth.Active ? BeginBtn : NewGoods.Active ? UseBtn : null;
        Owner.SetLayer(LiftedControl.GuideLayer);
        Mask(true);
    }

    /// <summary>With it only the lifted control can be pressed.</summary>
    void Mask(bool isOn)
    {
        BlackBox.Active = isOn;
        UIRootInstrance.instance.CheakGuideCamera(isOn);
    }

    void Undo()
    {
        _step = null;
        Release();
        for (int i = 0; i < _dialogs.Length; i++)
        {
            _dialogs[i]?.Restore();
            _dialogs[i] = null;
        }
        Ui.OnlyTop = false;
    }

    protected override void OnFrame()
    {
        if (_step is not { } step || LiftDialogs())
            return;
        if (UGuideData.IsDone(step) || (HasJustWalked() && step.m_index == UGuideData.JoystickStep))
        {
            Data.FinishStep();
            return;
        }
        bool isFound = step.m_pos.Length == 0 || HoldControl(step);
        // A needless step has ended there.
        if (_step != step)
            return;
        // The tip of an offered item takes the place of its card. The step waits until the player has read it.
        if (!isFound && UIManager.instance.IsShown(nameof(UIGoodsTips)))
            _missingSeconds = MaskedSearchSeconds;
        Mask(isFound || _missingSeconds < MaskedSearchSeconds);
        if (!isFound)
        {
            if ((_missingSeconds += Clock.Delta) < SearchSeconds)
                return;
            Log.Warn($"Guide step {step.m_index} ends: nothing shows at \"{step.m_pos}\".");
            // Without the material a page shows no result, but it has to be closed.
            if (GuideDefManager.GetDataByID(step.m_next) is { } next && FindVisible(next) is not null)
                Data.FinishStep();
            else
                Data.OverGuide();
            return;
        }
        if (_control is not null)
            pointer.Show(step, _control, _skillSlots?.Target);
        if (_pointer != Input.Pointer)
            (_pointer, curTime) = (Input.Pointer, Math.Max(curTime, SecondsAfterMove));
        if (step.m_index != UGuideData.RebateStep && (curTime -= Clock.Delta) <= 0)
            PressByItself(step);
    }

    /// <summary>Keys lead him as well as the stick does.</summary>
    bool HasJustWalked()
    {
        bool wasWalking = _isWalking;
        _isWalking = MainCharacter.instance?.controller.Steering.IsManual == true;
        return wasWalking && !_isWalking;
    }

    /// <summary>True while a question is open; the step waits meanwhile.</summary>
    bool LiftDialogs()
    {
        for (int i = 0; i < s_dialogs.Length; i++)
        {
            // Its template may come a frame after the window, so the layer is set again.
            var window = UIManager.instance.ShownObject(s_dialogs[i]);
            if (window is not null)
                (_dialogs[i] ??= new(window)).Target.SetLayer(LiftedControl.GuideLayer);
        }
        bool isAsking = UIManager.instance.IsShown(nameof(UICommonHint));
        if (isAsking)
            pointer.Owner.Active = false;
        return isAsking;
    }

    /// <summary>False while the control is not there, hidden or off the screen.</summary>
    bool HoldControl(GuideDef step)
    {
        if (_control is not null && !IsVisible(_control))
            Release();
        if (_control is null && FindVisible(step) is { } found)
            Lift(step, found);
        return _control is not null;
    }

    static SceneObject? FindVisible(GuideDef step) =>
        UIRootInstrance.instance.CheakPos(step.m_pos, out var found) && IsVisible(found!) ? found : null;

    static bool IsVisible(SceneObject control) =>
        control is { IsAlive: true, ActiveInScene: true }
            && new Rect(0, 0, Screen.Width, Screen.Height).Contains(Ui.ToScreen(control.WorldPosition));

    /// <summary>He has already what the press would give him. It would sell him the material for more, or
    /// take attributes that may be better.</summary>
    static bool IsNeedless(GuideDef step, SceneObject control) => step switch
    {
        { m_index: UGuideData.SkillSlotStep } => control.Above<NewSkillItem>() is { IsOnBar: true },
        { m_pos: ActivatePath } => control.Above<UIWing>() is { Line.Owned: not null },
        { m_pos: ReplacePath } => control.Above<UINewForge>() is { IsRerolled: true },
        _ => false,
    };

    void Lift(GuideDef step, SceneObject control)
    {
        _control = control;
        _lifted = new(control);
        if (IsNeedless(step, control))
        {
            OnPress();
            return;
        }
        if (step.m_index == UGuideData.SkillSlotStep)
        {
            if (UIRootInstrance.instance.CheakPos(SkillSlotsPath, out var slots))
                _skillSlots = new(slots!);
            return;
        }
        if (step.m_index != UGuideData.JoystickStep && control.Get<Button>() is { } button)
            _press = button.Clicked;
        else
        {
            var listener = control.Get<Listener>() ?? (_addedListener = control.Add<Listener>());
            _press = step.m_index == UGuideData.JoystickStep ? listener.DragEnd : listener.Click;
        }
        _press.Add(OnPress);
    }

    void Release()
    {
        _press?.Remove(OnPress);
        _addedListener.Live()?.DestroyNow();
        _lifted?.Restore();
        _skillSlots?.Restore();
        _lifted = _skillSlots = null;
        _press = null;
        _addedListener = null;
        _control = null;
        pointer.Owner.Active = false;
    }

    void PressByItself(GuideDef step)
    {
        if (_control?.Get<Button>() is { Enabled: true, Usable: true } button)
            button.Clicked.RunFirst();
        // The action may have ended the step already.
        if (_step == step)
            OnPress();
    }

    void OnPress() => Data.FinishStep();

    void OnPressTrue(bool isPlaced)
    {
        if (isPlaced && _step?.m_index == UGuideData.SkillSlotStep)
            OnPress();
    }

    void BlackCallBack()
    {
        if (_step is { m_type: (int)GuideType.NoForce_Guide, m_index: not UGuideData.RebateStep })
            OnPress();
    }

    void UseBtnCallBack()
    {
        GatewayClient.Inst.Send(new c2gs_get_rushval_rebate());
        OnPress();
    }

    void OverGuide()
    {
        if (_step?.m_index == UGuideData.RebateStep)
            UIMessageNew.AddString("请领取您的返利");
        else if (Data.IsGuideIng)
            Data.OverGuide();
    }
}
