namespace Willowgate;

/// <summary>The dialog's content: it shows the current `Hint`.</summary>
public sealed partial class CommonHint : Component
{
    const int UILayer = 5, RestartWait = 5, ReviveWait = 30;

    /// <summary>The default revive option: in the city.</summary>
    const int BackToCity = 4;

    public Button m_touch = null!, m_leftButton = null!, m_centerButton = null!, m_rightButton = null!;
    public SceneObject m_exitButton = null!, m_rememberToggle = null!, _restarBg = null!;
    public Label m_leftButtonLabel = null!, m_centerButtonLabel = null!, m_rightButtonLabel = null!, m_rememberToggleLabel = null!;
    public Label m_text = null!, m_tips = null!, m_itemInfo = null!, _restarTimer = null!, _restarLabel = null!, rightLabCD = null!;
    public Toggle m_toggle = null!;
    public Sprite m_itemIcon = null!, m_infoBackGound = null!;

    /// <summary>Button sprites by `UICommonHintSprite`.</summary>
    public SpriteArray m_array = null!;

    /// <summary>The colours and outlines of the buttons' captions, by `UICommonHintSprite`.</summary>
    public List<Vector4> captions = [], outlines = [];

    /// <summary>Offsets from the centre for two and for three buttons.</summary>
    public float two, three;

    /// <summary>The widths of two and of three buttons.</summary>
    const int WidthOfTwo = 224, WidthOfThree = 184;

    /// <summary>The text's height in the dialog: alone, and above a second line.</summary>
    const float TextAlone = 35, TextAbove = 60;

    Countdown _restart = null!, _revive = null!;
    Hint _hint = Hint.Current;
    int _tipsLeft, _rightLeft;

    /// <summary>When it has come by itself, maybe where the player was about to press something else.</summary>
    double _cameAt;

    /// <summary>Called before the close button acts; true = handled, so the dialog stays open.</summary>
    public static Func<bool>? InsteadOfClosing { get; set; }

    /// <summary>A revival is due; the dialog that offers it clears this.</summary>
    [Own] public static bool m_autoSend { get; set; }

    /// <summary>Seconds left on the right button's countdown.</summary>
    public static int rightLabCDNum => Hint.Current.RightLeft;

    /// <summary>Cancels the automatic revival.</summary>
    public static void DeteleAutoReliveTimeTask() => UIManager.instance.GetUI<UICommonHint>()?.Content?._revive.Begin(0);

    protected override void OnCreated()
    {
        _restart = new(this, ShowRestart);
        _revive = new(this, _ => ShowTips(), Resurgence);
        Ui.Listen(m_itemIcon.Owner).Press.Add((_, pressed) => m_infoBackGound.Owner.Active = pressed);
        ListenAlways(UIEventEnum.HintChanged, Rebuild);
        Rebuild();
    }

    protected override void OnFrame()
    {
        if (_tipsLeft != _hint.TipsLeft || _rightLeft != _hint.RightLeft)
            ShowCountdowns();
    }

    /// <summary>The cross comes with the seconds below the text.</summary>
    void ShowCountdowns()
    {
        (_tipsLeft, _rightLeft) = (_hint.TipsLeft, _hint.RightLeft);
        if (_tipsLeft > 0)
            m_exitButton.Active = true;
        Write(rightLabCD, _rightLeft > 0, $"{_rightLeft}秒");
        ShowTips();
    }

    void Rebuild()
    {
        // All windows have just been removed: the next dialog shows it.
        if (!IsAlive)
            return;
        var hint = _hint = Hint.Current;
        Owner.Subject = hint;
        bool isSudden = (hint.ComesByItself || hint.Has(HintType.Resurgence)) && GameStateMachine.instance.In(GameStateEnum.Game_Play);
        _cameAt = isSudden && !Ui.IsClicking ? Clock.Real : double.NegativeInfinity;
        // Enter would send once more what lies behind the dialog.
        if (TextField.Current is { } covered)
            covered.Focused = false;
        // A guide may have lifted the dialog over its mask.
        Owner.Above<UICommonHint>()?.Owner.SetLayer(UILayer);

        bool all = hint.Has(HintType.Three), sides = all || hint.Has(HintType.Both);
        Show(m_leftButton, m_leftButtonLabel, hint.Left, sides, UICommonHintSprite.ReviveRed, all ? -three : -two);
        Show(m_centerButton, m_centerButtonLabel, hint.Center, all || hint.Has(HintType.Center | HintType.RestartApp),
            UICommonHintSprite.ReviveGreen, 0);
        Show(m_rightButton, m_rightButtonLabel, hint.Right, sides, UICommonHintSprite.ReviveGreen, all ? three : two);
        foreach (var button in (ReadOnlySpan<Button>)[m_leftButton, m_centerButton, m_rightButton])
            button.Owner.Get<Sprite>()!.Width = all ? WidthOfThree : WidthOfTwo;
        _restart.Begin(hint.Has(HintType.RestartApp) ? RestartWait : 0);

        if (hint.Has(HintType.TouchExit))
            m_touch.Enabled = true;
        m_exitButton.Active = hint.Has(HintType.Exit);
        Write(m_text, hint.Has(HintType.Text), hint.Text.Replace("/n", "\n"));

        m_rememberToggle.Active = hint.Has(HintType.Remember);
        m_rememberToggleLabel.Text = hint.Toggle.Label;
        m_toggle.SetQuietly(hint.Toggle.On);

        m_itemIcon.Owner.Active = hint.Has(HintType.ShowIcon) && hint.Icon.Picture.Length > 0;
        m_itemIcon.Picture = hint.Icon.Picture;
        m_itemIcon.Owner.Get<Box>()!.Enabled = hint.Icon.Info.Length > 0;
        m_itemInfo.Text = hint.Icon.Info;
        m_infoBackGound.Owner.Active = false;

        if (hint.Has(HintType.Resurgence))
        {
            m_autoSend = false;
            if (_revive.Left == 0)
                _revive.Begin(ReviveWait);
        }
        ShowCountdowns();
    }

    void Show(Button button, Label caption, HintButton says, bool shown, UICommonHintSprite usual, float x)
    {
        button.Owner.Active = shown;
        button.Owner.Position = button.Owner.Position with { X = x };
        caption.Text = says.Label;
        var hint = Hint.Current;
        var colour = hint.Has(HintType.CustomColor) ? says.Colour : hint.Has(HintType.Resurgence) ? UICommonHintSprite.ReviveRed : usual;
        button.Normal = m_array[colour];
        button.Pressed = button.Normal + ".pressed";
        button.Show(button.State, atOnce: true);
        if ((int)colour < captions.Count && (int)colour < outlines.Count)
            (caption.Color, caption.Outline) = (captions[(int)colour], outlines[(int)colour]);
    }

    /// <summary>The centre button is locked at first, against an accidental restart.</summary>
    void ShowRestart(int left)
    {
        _restarBg.Active = left > 0;
        m_centerButtonLabel.Owner.Active = left == 0;
        _restarTimer.Text = $"{left}";
        if (left == 0 && Hint.Current.Has(HintType.RestartApp))
            m_centerButtonLabel.Text = _restarLabel.Text;
    }

    /// <summary>The line below the text: seconds until the automatic revival, or of another countdown.</summary>
    void ShowTips()
    {
        bool revives = _revive.Left > 0 && Hint.Current.Has(HintType.Resurgence);
        Write(m_tips, revives || _tipsLeft > 0,
            revives ? string.Format(LanguageManager.instance.GetValueById(901120), _revive.Left) : $"[FF4040]{_tipsLeft}秒");
        bool isAlone = !m_tips.Owner.Active && !m_rememberToggle.Active && !m_itemIcon.Owner.Active;
        m_text.Owner.Position = new(0, isAlone ? TextAlone : TextAbove, 0);
    }

    static void Write(Label label, bool shown, string text)
    {
        label.Owner.Active = shown;
        label.Text = text;
    }

    bool IsLatePress => Ui.IsLatePress(_cameAt);

    void Resurgence()
    {
        Helpers.instance.backCityRebirth = true;
        GatewayClient.Inst.Send(new c2gs_recover_life { recover_type = BackToCity });
        UIManager.instance.CloseUI<UICommonHint>();
    }

    // Handlers of the template's buttons

    void ExitButtonOnClick()
    {
        if (!IsLatePress && InsteadOfClosing?.Invoke() != true)
            UIManager.instance.CloseUI<UICommonHint>();
    }

    void LeftButtonOnClick() => Answer(Hint.Current.Left);
    void RightButtonOnClick() => Answer(Hint.Current.Right);

    void CenterButtonOnClick()
    {
        if (_restart.Left == 0)
            Answer(Hint.Current.Center);
    }

    void Answer(HintButton button)
    {
        if (!IsLatePress)
            button.Action?.Invoke();
    }

    void ToggleChange() => Hint.Current.Toggle.Changed?.Invoke(m_toggle.Value);

    /// <summary>A touch beside the dialog changes nothing.</summary>
    void TouchExitOnClick() { }
}
