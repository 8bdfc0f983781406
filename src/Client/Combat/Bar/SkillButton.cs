namespace Willowgate;

/// <summary>The skill bar: the attack button, eight slots, and the choice of targets. Buttons act when they go down.</summary>
public sealed class SkillButton : Component
{
    /// <summary>Pixels by which a press must move up to be a swipe.</summary>
    const float SwipePixels = 10;

    const int SlotOfQ = 3, SlotOfE = 8;

    /// <summary>Position k shows slot k + 1.</summary>
    public List<SkillItem> mSkills = [];

    [Field] SceneObject attackNormalBtn = null!;
    [Field] Sprite normalAttSp = null!;

    float startPressPosY;

    /// <summary>The press has chosen the target itself, or a condition forbade it, so its release does not go on to the next one.</summary>
    bool _keepsTarget;

    protected override void OnCreated() => Ui.Listen(attackNormalBtn).Press.Add((_, isDown) => PressAttack(isDown));

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.SkillBarChanged, Refresh);
        Listen(SceneEventManager.instance, SceneEventEnum.StopSkillControl, DrawAttack);
        Listen(SceneEventManager.instance, SceneEventEnum.StartSkillControl, DrawAttack);
        Refresh();
    }

    protected override void OnDisabled() => HeroCasts.instance.CancelAim();

    void Refresh()
    {
        for (int i = 0; i < mSkills.Count; i++)
            mSkills[i].SetData(MainCharacterSkills.instance.GetSlotSkill(i + 1));
        DrawAttack();
    }

    void DrawAttack()
    {
        normalAttSp.Picture = MainCharacterSkills.instance.GetSlotSkill(0)?.m_info.m_icon is { Length: > 0 } icon
            ? icon
            : "pugong_common_icon";
        normalAttSp.Color = MainCharacter.instance?.controller.AreSkillsLocked == true ? new(0, 0, 0, 1) : Vector4.One;
    }

    void PressAttack(bool isDown)
    {
        if (isDown)
        {
            startPressPosY = Ui.Touch.Position.Y;
            _keepsTarget = TargetChoice.SelectedEnemy is null || MainCharacter.instance?.controller.AreSkillsLocked == true;
            HeroCasts.instance.Attack();
        }
        else if (Ui.Touch.Position.Y - startPressPosY > SwipePixels)
            ChangePlayer();
        else if (!_keepsTarget && !HeroCasts.instance.IsAttacking && TargetChoice.SelectedEnemy is not PlayerBase)
            ChangeMonster();
    }

    void ChangePlayer() => TargetChoice.instance.ChangePlayer();
    void ChangeMonster() => TargetChoice.instance.ChangeMonster();

    protected override void OnFrame()
    {
        if (Input.WentDown(Key.Q))
            HeroCasts.instance.Press(SlotOfQ);
        if (Input.WentDown(Key.E))
            HeroCasts.instance.Press(SlotOfE);
        if (!Input.WentDown(Key.W) || MainCharacter.instance?.controller is not { } hero)
            return;
        // The waiting ground skill goes to his feet.
        ClickCheck.instance.clickMapPos = hero.Next ?? hero.At;
        UIEventManager.instance.OnEvent(UIEventEnum.PlaceChosen);
    }
}

/// <summary>The bar's list of the nearest players whom the hero may fight.</summary>
public sealed class SkillTargetList : Component
{
    const int MaxCount = 5;
    const float RefreshSeconds = 2;

    [Field] SceneObject list = null!;
    [Field] Button row = null!;

    MessageCharacterController[] _players = [];
    DelayedCall? _refresh;

    protected override void OnDisabled() => CloseTarrgetList();

    void OpenTargetList()
    {
        if (list.Active)
        {
            CloseTarrgetList();
            return;
        }
        UpdateTargetList();
        if (list.Active)
            _refresh = After(RefreshSeconds, UpdateTargetList);
        else
            UIMessageNew.AddString("没有可攻击的玩家");
    }

    void UpdateTargetList()
    {
        _players = [.. TargetChoice.PlayersInRange.Take(MaxCount)];
        list.Active = _players.Length > 0;
        Rows.Fill(row, _players, static (row, player) =>
            row.Caption!.Text = $"LV{player.m_info.m_level} {SignView.PlayerName(player.m_info.m_name, IMapRules.Current.Type)}");
    }

    void ClickTargetPlayer()
    {
        if (_players.ElementAtOrDefault(Button.Current!.Owner.SiblingIndex).Live() is { } player)
            GameGlobalData.instance.mSeleteCharacter = player;
    }

    void CloseTarrgetList()
    {
        list.Active = false;
        _refresh?.Cancel();
    }

    /// <summary>A press anywhere else closes it.</summary>
    protected override void OnFrame()
    {
        if (list.Active && Input.TouchCount > 0 && Input.Touch(0) is { Phase: TouchPhase.Began } touch
            && Ui.Top(touch.Position)?.Above<SkillTargetList>() != this)
            CloseTarrgetList();
    }
}
