namespace Willowgate;

/// <summary>One slot of the bar or the wheel. It only shows its skill, in which the cooldown lives.</summary>
public sealed class SkillItem : Component
{
    const float LongPressSeconds = 1;
    const int BookLockedText = 320951;

    /// <summary>Black draws a sprite in greys.</summary>
    static readonly Vector4 greyColor = new(0, 0, 0, 1), nomalColor = Vector4.One;

    [Field] Sprite m_icon = null!;
    [Field] Sprite m_cd = null!;
    [Field] SceneObject hand = null!;
    [Field] Label CDlab = null!;

    /// <summary>Shown while the skill waits for its ground target.</summary>
    [Field] SceneObject lockObj = null!;

    /// <summary>Shown while the skill is queued.</summary>
    [Field] SceneObject pickOnBg = null!;

    /// <summary>Shown while the skill lacks mana.</summary>
    [Field] SceneObject mask = null!;

    DelayedCall? _longPress;
    double _publicBegan;
    float _publicSeconds, _shownFill = -1;
    int _shownSeconds = -1;

    [Own] public Skill? Skill { get; private set; }

    protected override void OnCreated()
    {
        var listener = Ui.Listen(Owner);
        listener.Press.Add((_, isDown) => Press(isDown));
        listener.DragOut.Add(_ => _longPress?.Cancel());
    }

    protected override void OnDisabled() => _longPress?.Cancel();

    /// <summary>An empty slot is hidden.</summary>
    public void SetData(Skill? skill)
    {
        Skill = skill;
        Owner.Active = skill is not null;
        if (skill is null)
            return;
        m_icon.Picture = skill.m_info.m_icon;
        Draw(skill);
    }

    /// <summary>Sweeps the slot for another skill's cast, unless it cools down itself.</summary>
    public void BeginPublicCoolDown(float seconds)
    {
        if (Clock.Time + seconds > _publicBegan + _publicSeconds)
            (_publicBegan, _publicSeconds) = (Clock.Time, seconds);
    }

    protected override void OnFrame()
    {
        if (Skill is { } skill)
            Draw(skill);
    }

    void Draw(Skill skill)
    {
        var casts = HeroCasts.instance;
        bool isLocked = skill.IsLocked;
        float left = skill.CooldownLeft, publicLeft = (float)(_publicBegan + _publicSeconds - Clock.Time);
        m_icon.Color = isLocked || left > 0 || MainCharacter.instance?.controller.AreSkillsLocked == true ? greyColor : nomalColor;
        mask.Active = HeroCasts.LacksMana(skill);
        pickOnBg.Active = casts.IsQueued(skill);
        lockObj.Active = casts.WaitingSlot > 0 && casts.WaitingSlot == skill.m_slotIndexAllShow;

        DrawSweep(isLocked ? 1 : left > 0 ? left / skill.CooldownSeconds : publicLeft > 0 ? publicLeft / _publicSeconds : 0);
        // The last second shows no number.
        int seconds = left > 1 ? (int)MathF.Ceiling(left) : 0;
        if (seconds != _shownSeconds)
            CDlab.Text = (_shownSeconds = seconds) > 0 ? $"{seconds}" : "";
    }

    void DrawSweep(float fill)
    {
        if (fill == _shownFill)
            return;
        m_cd.Fill = _shownFill = fill;
        m_cd.Owner.Active = fill > 0;
        hand.Active = fill is > 0 and < 1;
        hand.Angles = new(0, 0, 360 * fill);
    }

    void Press(bool isDown)
    {
        _longPress?.Cancel();
        if (!isDown || MainCharacterSkills.instance.IsTurning)
            return;
        // Whoever holds a dark button waits for its skill.
        if (Skill is { CooldownLeft: 0 } && MainCharacter.instance?.controller.AreSkillsLocked == false)
            _longPress = After(LongPressSeconds, OpenBook);
        Click();
    }

    public void Click()
    {
        if (Skill is { m_slotIndexAllShow: >= 0 } skill)
            HeroCasts.instance.Press(skill.m_slotIndexAllShow);
    }

    static void OpenBook()
    {
        if (MainCharacterSkills.instance.IsTurning)
            return;
        if (UnlockFunctionManager.instance.IsUnlockByFunctionType(Function_Type.Skill_Fun))
            UIManager.instance.OpenUI<UISkill>();
        else
            Helpers.SendMessage(BookLockedText);
    }

    /// <summary>For templates and scripts: asks the server to lock the skill, or to unlock it.</summary>
    public void LockSkill()
    {
        if (Skill is { } skill)
            SkillMessages.ToggleLock(skill);
        else
            OpenBook();
    }
}
