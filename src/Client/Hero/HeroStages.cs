namespace Willowgate;

/// <summary>What the hero does at each stage of a map change, and at logout.</summary>
public static class HeroStages
{
    /// <summary>Delay after a map change before a cross-map route continues.</summary>
    const float ResumeDelaySeconds = 0.5f;

    /// <summary>Once, at the start of the game.</summary>
    public static void Register()
    {
        IHeroUnit.Current = new HeroUnit();
        SceneHelper.At(Stage.Clear, OnLeaveMap);
        SceneHelper.At(Stage.Hero, CreateHero);
        SceneHelper.At(Stage.Things, OnMapReady);
        SceneHelper.At(Stage.Over, EnableInput);
        SceneHelper.At(Stage.Start, ResumeRoute);
        SceneHelper.ConfirmWith(ChangeMapTypeEnum.Shoes_Map, ShoesRequest);
        WorldReset.Register(ResetStep.Stop, static () => AutoRealize.instance.CloseReset());
        WorldReset.Register(ResetStep.Hero, RemoveHero);
        UIEventManager.instance.AddEvent(UIEventEnum.ClosePath, static () => AutoRealize.instance.StopFindWay(false));
        UIEventEnum.Reconnected.Subscribe(OnReconnected);
        LoginFlow.Probe = HeroProbe.Run;
        UIManager.WorldInputChanged += static on => ClickCheck.instance.NeedCheck = on;
    }

    /// <summary>The server has sent his health again: his death or his revival may have been lost with the connection.</summary>
    static void OnReconnected()
    {
        if (MainCharacter.instance?.controller is { m_info.m_HP: > 0 } hero)
            hero.ResetAlive();
        IHeroUnit.Current.RoleDeadState();
    }

    /// <summary>The hero stands still during the map change.</summary>
    static void OnLeaveMap()
    {
        Travel.Release();
        AutoRealize.instance.LeaveMap();
        MainCharacter.instance?.controller.Pose = Pose.Stand;
    }

    /// <summary>Every map gets a new hero unit.</summary>
    static void CreateHero()
    {
        RemoveHero();
        var hero = GameUnitCreater.CreateGameUnit<MainCharacterController>();
        hero.Owner.Persistent = true;
        hero.Owner.Add<MainCharacter>();
        hero.Owner.Add<IntimacyController>();
        SceneHelper.Follow(hero.Owner);
    }

    /// <summary>The teleport request names its target, which is then cleared.</summary>
    static c2gs_transfer_shoes ShoesRequest(MapTarget target)
    {
        var hero = AutoRealize.instance;
        var request = new c2gs_transfer_shoes { map_data_id = target.Map, use_type = hero.UseType, use_id = hero.UseId };
        // He may be on another line.
        if (hero.UseType == (int)FlightReason.ToEnemy)
            request.line_id = MapVisits.instance.EnemysLine;
        (hero.UseType, hero.UseId) = (0, 0);
        return request;
    }

    static void RemoveHero()
    {
        if (MainCharacter.instance is { } hero)
            hero.Owner.DestroyNow();
    }

    /// <summary>Needs the map's grid, which is loaded by now.</summary>
    static void OnMapReady()
    {
        SafeAreas.SetSafeAreaInfo();
        if (MainCharacter.instance?.controller is not { } hero)
            return;
        SafeAreas.Check(hero);
        hero.CheckTransparencyState(again: true);
    }

    static void EnableInput()
    {
        _ = ClickCheck.instance;
        AutoRealize.instance.Work = true;
    }

    static void ResumeRoute()
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return;
        hero.OnInit();
        hero.After(ResumeDelaySeconds, hero.FindNextWay);
    }
}
