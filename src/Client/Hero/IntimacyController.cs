namespace Willowgate;

/// <summary>A gesture row's `m_state`.</summary>
public enum Anim_State { None, SOLO, People }

/// <summary>The hero's gestures: checks the choice, asks the server, and plays what it broadcasts.</summary>
public sealed class IntimacyController : Component
{
    const int AngleScale = 100000;

    MainCharacterController main_character_controller = null!;
    MessageCharacterController? target;

    /// <summary>The chosen gesture, until its end was requested or announced.</summary>
    RoleActionDef? cur_data;

    MainCharacterController Hero => main_character_controller;

    protected override void OnCreated() => main_character_controller = Owner.Get<MainCharacterController>()!;

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.intimateRoleSelectEvent, OnIntimateRoleSelect);
        Listen(() => ref EventDeleManager.instance.gs2CPlayerActionPlayEvent, OnBroadcastRoleAction);
    }

    void OnIntimateRoleSelect(Anim_State state, int action, long role)
    {
        if (role != Hero.m_info.m_ID || RoleActionDefManager.GetDataByID(action) is not { } row)
            return;
        if (Hero.FsmMachine.Is(CharacterStateType.COMMON_STATE))
        {
            Hero.Idle();
            return;
        }
        (cur_data, target) = (row, GameGlobalData.instance.seleteCharacter);
        if (state == Anim_State.SOLO && AutoRealize.instance.IsTravelling && Hero.Next is { } next)
            PlayAt(next);
        else if (state == Anim_State.SOLO)
            SendRoleActionMessage();
        else if (target is null)
            Tip("请选择目标");
        else if (target is PlayerBase partner)
            Invite(partner);
    }

    void Invite(PlayerBase partner)
    {
        var cell = MainCharacterController.Round(partner.m_info.m_pos);
        if (partner.m_info.m_sex == Hero.m_info.m_sex)
            Tip("请选择异性角色");
        else if (!ClickCheck.IsWithin(Hero.At, cell, 1))
            Tip("距离太远,请靠近");
        else if (!partner.m_machine.Is(CharacterStateType.IDLE_STATE))
            Tip("对方正忙");
        else
        {
            GameGlobalData.instance.m_intimate_contact_target = partner;
            PlayAt(cell);
        }
    }

    /// <summary>Ends any other journey, since a gesture is for a hero who stands.</summary>
    void PlayAt(Cell cell) =>
        TaskAutoRoute.instance.AutoRoute(new(GameGlobalData.instance.mapData.m_mapID, cell), ClearContact, SendRoleActionMessage);

    static void Tip(string text) => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, text);

    static void ClearContact() => GameGlobalData.instance.m_intimate_contact_target = null;

    public void SendRoleActionMessage()
    {
        ClearContact();
        if (cur_data is not { } row)
            return;
        var request = new c2gs_player_action_play { player_id = Hero.m_info.m_ID, action_type = row.m_state, action_id = row.m_id };
        if (target.Live() is { } other)
        {
            request.other_role_id = row.m_state == (int)Anim_State.People ? other.m_info.m_ID : 0;
            (request.pos_x, request.pos_z) = ((int)other.m_info.m_pos.X, (int)other.m_info.m_pos.Z);
            request.rotate_y = (int)(other.Owner.Angles.Y * AngleScale);
        }
        GatewayClient.Inst.Send(request);
    }

    /// <summary>Asks for the end of the gesture, unless it has ended already.</summary>
    public void SendRoleIdleActionMessage()
    {
        if (cur_data is null)
            return;
        cur_data = null;
        ClearContact();
        GatewayClient.Inst.Send(new c2gs_player_action_play { player_id = Hero.m_info.m_ID, other_role_id = target?.m_info.m_ID ?? 0 });
    }

    void OnBroadcastRoleAction(gs2c_player_action_play message)
    {
        long id = Hero.m_info.m_ID;
        if (id != message.player_id && id != message.other_role_id)
            return;
        if (message.action_id > 0)
        {
            OnMianIntimacyAnimPlay(message);
            return;
        }
        if (!Hero.FsmMachine.IsOrWillBe(CharacterStateType.COMMON_STATE))
            return;
        cur_data = null;
        ClearContact();
        Hero.Idle();
    }

    void OnMianIntimacyAnimPlay(gs2c_player_action_play message)
    {
        if (Hero.mDead || Hero.FsmMachine.IsOrWillBe(CharacterStateType.COMMON_STATE)
            || RoleActionDefManager.GetDataByID(message.action_id) is not { } row)
            return;
        long other = message.player_id == Hero.m_info.m_ID ? message.other_role_id : message.player_id;
        target = row.m_state == (int)Anim_State.People ? CharacterManager.instance.GetCharacter(other) as MessageCharacterController : null;
        cur_data = row;
        // The reply came after the hero had moved on or started fighting.
        if (Hero.Next is not null || Hero.FsmMachine.GetState()?.IsCanMove() == false || Hero.FsmMachine.m_nextState?.IsCanMove() == false)
        {
            SendRoleIdleActionMessage();
            return;
        }
        GameGlobalData.instance.m_intimate_contact_target = target;
        Hero.FsmMachine.NextState(new MainCommonState(row, target));
    }
}

/// <summary>A gesture. It lasts until another state is requested, and then asks the server for its end.</summary>
public sealed class MainCommonState(RoleActionDef row, MessageCharacterController? partner) : HeroState
{
    SceneObject? _effect;
    Pose _pose = Pose.Gesture(row.m_animationID);
    bool _isOnFoot;

    public override CharacterStateType Kind => CharacterStateType.COMMON_STATE;

    public override void Enter(MainCharacterController hero)
    {
        Helpers.instance.UpOrDownMount(false);
        base.Enter(hero);
        if (row.m_state == (int)Anim_State.SOLO && row.m_texiao.Length > 0)
            _effect = IUnitEffects.Current.On(hero.Owner, row.m_texiao, OtherCommonAnimState.EffectPlace, once: false);
        // The male character stays in place, and the partner steps in front.
        if (partner.Live() is not { m_info.m_sex: (int)CommonEnum.Sex_Type.Male } man)
            return;
        hero.Owner.Rotation = Maths.Look(-man.Owner.Forward);
        hero.Owner.Position = man.Owner.Position + man.Owner.Forward * PlayerBase.PartnerDistance;
    }

    public override void ResetAnimat(MainCharacterController hero) => hero.Pose = _pose;

    /// <summary>Mounting ends it, and so does the partner's leaving, maybe before it has begun. A rider
    /// is still mounted when it begins.</summary>
    public override void Update(MainCharacterController hero)
    {
        base.Update(hero);
        _isOnFoot |= !hero.IsMount();
        bool isAlone = row.m_state == (int)Anim_State.People && partner.Live() is null;
        if (isAlone || (_isOnFoot && hero.IsMount()))
            hero.Idle();
    }

    public override void OnEvent(MainCharacterController hero, string text)
    {
        if (OtherCommonAnimState.EmbraceAfter(text) is { } embrace)
            hero.Pose = _pose = embrace;
    }

    public override void Release(MainCharacterController hero)
    {
        _effect.Live()?.DestroyNow();
        if (partner is not null)
            hero.Owner.Position = hero.GetRoleWorldPos();
        hero.Owner.Get<IntimacyController>()?.SendRoleIdleActionMessage();
    }
}
