namespace Willowgate;

/// <summary>A unit's overhead sign and its flat shadow.</summary>
public sealed class UIBind : Subscriber, IHeadDisplay
{
    const string Sign = "Bind", Board = "DamageBoard";

    /// <summary>World units per interface unit of a sign, at the game camera's zoom.</summary>
    internal const float Scale = 7.5f / 1080;

    /// <summary>World units; plants that can be gathered are far lower than the people among the NPCs.</summary>
    const float PlantNameHeight = 0.6f;

    readonly CharacterBase _unit;
    readonly SceneObject? _sign;
    readonly HUDHead? _head;
    readonly SceneObject? _down;
    readonly DamageBoard? _board;
    bool _isNoticed;

    UIBind(CharacterBase unit)
    {
        _unit = unit;
        if (Assets.Load<Template>(Sign)?.Clone(unit.Owner) is not { } sign)
            return;
        _sign = sign.Child("Up");
        _head = _sign?.Below<HUDHead>();
        _down = sign.Child("Down");
        _sign?.Scale = new(Scale);
        _sign?.Get<SignFade>()?.Unit = unit;
        if (unit.mMainCharacter)
            _head?.Owner.Add<SignSpacing>();
        Listen(() => ref EventDeleManager.instance.uiEventEnum, OnSetting);
        Listen(() => ref EventDeleManager.instance.characterControllerEvent, OnSelected);
        Listen(UIEventEnum.FellowsChanged, OnFellow);
        if (_sign is not null && unit is MonsterBase { IsTrainingDummy: true })
            _board = Assets.Load<Template>(Board)?.Clone(_sign).Get<DamageBoard>();
        if (unit.m_info is { m_objType: OBJECT_TYPE.NTYPE_MONSTER, m_configID: var row }
            && MonsterPropertyDefManager.GetDataByID(row) is null)
            Log.Warn($"没有怪物数据  m_configID = {row}");
        Refresh();
    }

    internal HUDHead? Head => _head.Live();

    /// <summary>From now on every unit gets a sign when its model has loaded.</summary>
    public static void Register() => IHeadDisplay.Make = static unit => new UIBind(unit);

    /// <summary>A way through the world as the camera sees it: to the right and up, in interface units.</summary>
    internal static Vector2 OnScreen(Vector3 way, SceneObject view) =>
        new Vector2(Vector3.Dot(way, view.Right), Vector3.Dot(way, view.Up)) / Scale;

    static Vector3 Height(CharacterBase unit) => unit.m_info.m_objType switch
    {
        OBJECT_TYPE.NTYPE_NPC when unit is NPCBase { Service: NpcServices_Type.Npc_Gather } => Space.Up * PlantNameHeight,
        OBJECT_TYPE.NTYPE_NPC => Define.npcUINameHeight,
        OBJECT_TYPE.NTYPE_PET => Define.babyUINameHeight,
        OBJECT_TYPE.ACCOMPANY => Define.petUINameHeight,
        // A monster's row gives the height of its name.
        OBJECT_TYPE.NTYPE_MONSTER when unit.m_info.m_nameoffset > 0 => Space.Up * unit.m_info.m_nameoffset,
        _ => Define.rolelUINameHeight,
    };

    public void Refresh()
    {
        if (_head.Live() is not { } head)
            return;
        _sign!.Position = Define.modelUIHeight + Space.Raise(Height(_unit), _unit.IsMount() ? CharacterBase.RiderHeight : 0);
        head.Show(View());
    }

    SignView View()
    {
        var record = _unit.m_info;
        var hero = Helpers.playerData.m_info;
        var pk = Helpers.instance.PkValueInterval;
        return SignView.Of(record, SignSettings.Present, IMapRules.Current.Type, new()
        {
            IsHero = _unit.mMainCharacter,
            IsTeam = Relations.instance.Team().Contains(record.m_ID) || (record.masterId != 0 && record.masterId == hero?.m_ID),
            IsEnemy = Relations.instance.IsEnemy(record.m_ID),
            IsGuild = record.m_leagueName.Length > 0 && record.m_leagueName == hero?.m_leagueName,
            HasAttacked = _unit.mIsAttackChange,
            IsNoticed = _isNoticed || record.m_HP < record.m_maxHP,
            ShowsGuilds = Helpers.instance.ShowFacNameMap,
            PkLow = pk.Count > 1 ? pk[1] : int.MaxValue,
            PkHigh = pk.Count > 2 ? pk[2] : int.MaxValue,
        });
    }

    void OnSetting(int _) => Refresh();

    void OnFellow(long player)
    {
        if (player == -1 || player == _unit.m_info.m_ID)
            Refresh();
    }

    void OnSelected(MessageCharacterController? target)
    {
        if (target != _unit || _isNoticed)
            return;
        _isNoticed = true;
        Refresh();
    }

    public void ShowHitNum(Effect_Type kind, int amount) => ShowHurt(amount, HitNumber.Of(kind, amount, _unit.mMainCharacter));

    public void ShowHitNum(int amount, bool isHero) =>
        ShowHurt(amount, HitNumber.Damage(amount, isHero, _unit.m_info.m_objType == OBJECT_TYPE.NTYPE_PLAYER));

    void ShowHurt(int amount, HitNumber? number)
    {
        // A monster shows its name once it was hit.
        _isNoticed |= amount > 0;
        _board?.Add(amount);
        Show(number);
    }

    public void AddHp(int amount) => Show(HitNumber.Heal(amount, _unit.mMainCharacter));

    void Show(HitNumber? number)
    {
        Refresh();
        if (number is { } shown && _sign.Live() is { ActiveInScene: true } sign)
            HUDText.instance.Add(shown, (Head?.Owner ?? sign).WorldPosition, Head?.Extent.Y ?? 0, _unit.m_info.m_ID, _unit.mMainCharacter);
    }

    public void ChangeLeague(string name, int role)
    {
        (_unit.m_info.m_leagueName, _unit.m_info.m_leagueRole) = (name, role);
        Refresh();
    }

    public void SetShadow(bool on) => _down.Live()?.Active = on;

    public void SetActive(bool on) => _sign.Live()?.Parent?.Active = on;

    public void Remove()
    {
        StopListening();
        _sign.Live()?.Parent?.DestroyNow();
    }
}
