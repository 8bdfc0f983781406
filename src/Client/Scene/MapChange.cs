namespace Willowgate;

/// <summary>One map change, from its announcement until the player has control again.</summary>
sealed class MapChange(ChangeMapTypeEnum kind, MapTarget target)
{
    const string Scene = "map2D_7", Flash = "chuansong_buff";
    const string UnknownMapText = "客户端中没有这张地图，请更新游戏后再试。";
    const int FlashSound = 4032;

    /// <summary>The first loading screen stays until the player has seen the full bar.</summary>
    const float FullBarSeconds = 0.2f;

    /// <summary>From the end of the change to the release of the old map's assets.</summary>
    const float ReleaseDelaySeconds = 0.5f;

    readonly MapChangeKind _kind = MapChangeKind.All[kind];
    UILoading? _loading;
    bool _isCancelled;

    /// <summary>The change stops at its next step.</summary>
    public void Cancel()
    {
        _isCancelled = true;
        if (_loading is not null)
            UIManager.instance.CloseUI<UILoading>();
    }

    public async Task Run()
    {
        if (MapDefManager.GetDataByID(target.Map) is not { } map)
        {
            Log.Error($"There is no map {target.Map}");
            if (kind == ChangeMapTypeEnum.Enter_Game)
                Leave(UnknownMapText);
            else
                UIHelper.ShowHintOnlyOK(UnknownMapText);
            return;
        }
        if (_kind.ClosesWindows)
            UIManager.instance.CloseAllUI();
        Begin();
        ShowLoading();
        if (!await ReportProgress(0.1f, "开始加载场景"))
            return;
        SceneHelper.Do(Stage.Clear);
        if (!await ReportProgress(0.3f, "加载场景") || !await Load(map) || !await ReportProgress(0.5f, "开始创建主角"))
            return;
        MakeHero();
        if (!await ReportProgress(0.6f, "创建完成") || !await ShowGround(map) || !await ReportProgress(0.7f, "设置相机"))
            return;
        SceneHelper.Do(Stage.Things);
        // While the old map or the loading screen still stands, nobody sees a frame that this holds.
        await Assets.ReturnMemory();
        if (!await ReportProgress(0.8f, "检测安全区域"))
            return;
        SendArrival();
        Finish();
        if (!MapVisits.instance.HasArrived && !await Delay(FullBarSeconds))
            return;
        Close(map);
    }

    /// <summary>The current map's record changes now, not at the announcement.</summary>
    void Begin()
    {
        var data = GameGlobalData.instance.mapData;
        (data.m_mapID, data.m_isChangingMap) = (target.Map, kind != ChangeMapTypeEnum.Enter_Game);
        if (target.Copy != 0)
            data.m_copyMapConfigID = target.Copy;
        SceneEventManager.instance.OnEvent(SceneEventEnum.SceneChange);
    }

    /// <summary>The first entry shows the loading screen; an automatic login only the wait overlay. Later the old map stays on the screen,
    /// with its controls, until the new one has them.</summary>
    void ShowLoading()
    {
        SceneHelper.changeSceneState = ChangeSceneState.ChangeStart;
        if (SceneHelper.Followed.Live() is not null)
        {
            Screen.HoldUntil(static () => !SceneHelper.bIsChangeScene);
            return;
        }
        if (Game.AutoLoginSuc)
            WinMain.OpenHoldOn();
        else
            _loading = UIManager.instance.OpenUI<UILoading>();
    }

    async Task<bool> Load(MapDef map)
    {
        float zoom = Define.MapFactorInit(map.m_id);
        if (LocallySaveFile.instance.MapScale == 0.5f)
            LocallySaveFile.instance.MapScale = zoom;
        SceneHelper.s_currentMapType = map.Kind;
        SceneHelper.Do(Stage.Load);
        PoolManager.instance.Clear();
        if (UnitTemplates.ReadAhead(ResourceType.DownModelRes, Helpers.playerData.m_info.m_modelName) is { } heroModel)
            await heroModel;
        if (_isCancelled)
            return false;
        if (Scenes.Current != Scene)
            for (var scene = Scenes.Load(Scene); !scene.Done;)
                await Task.Yield();
        return !_isCancelled;
    }

    void MakeHero()
    {
        Camera.Main?.Owner.Get<CameraAngleFollowMgr>()?.LeaveMap();
        if (target.Arrival is { } cell)
        {
            Helpers.playerData.m_info.m_pos = new(cell.X, 0, cell.Z);
            _loading?.SetPer(0.52f, "获取主角位置");
        }
        SceneHelper.Do(Stage.Hero);
    }

    /// <summary>Loads the grid and the tiles around the hero, then moves the camera. Until then the old map stays in view.</summary>
    async Task<bool> ShowGround(MapDef map)
    {
        _loading?.SetPer(0.65f, "地图初始化");
        var control = MapControl.Instance;
        if (!await control.Enter(map.m_map_resources) || _isCancelled)
        {
            Leave("");
            return false;
        }
        if (Camera.Main is not { } camera)
        {
            Leave("无法获取到主摄像机");
            return false;
        }
        var place = Helpers.playerData.m_info.m_pos;
        string light = $"lights/{map.m_map_resources}";
        Space.Light = Assets.Has<TextFile>(light) ? Light.Read(Assets.Load<TextFile>(light)!.Text) : Light.Day;
        if (SceneObject.Find("Map")?.Get<MapGround>() is { } ground)
            await ground.Enter(control.Source!, control.GetWidth, control.GetHeight,
                new(place.X * Define.MapGridX, 0, place.Z * Define.MapGridZ));
        if (!_isCancelled && camera.IsAlive && SceneHelper.Followed.Live() is { } hero)
            camera.Owner.GetOrAdd<CameraAngleFollowMgr>().SetTag(hero);
        return !_isCancelled;
    }

    void SendArrival()
    {
        if (SceneHelper.IsInterrupted || _kind.Request?.Invoke(target) is not { } request)
            return;
        SceneHelper.IsUnconfirmed = true;
        GatewayClient.Inst.Send(request);
        DebugHelper.Log(DebugTypeEnum.RunningLog, $"MapChangeOverSendMessage + {request}");
    }

    void Finish()
    {
        SceneHelper.changeSceneState = ChangeSceneState.ChangeEnd;
        UIManager.instance.CloseAllUI();
        UIManager.instance.OpenUI<UIMessage>();
        UIManager.instance.OpenUI<UIMessageNew>();
        SceneHelper.Do(Stage.Over);
        if (MapconfigDefManager.GetDataByID(target.Map) is { m_musicID: > 0 } config)
            IStage.Current.Music(config.m_musicID, restart: false);
        _loading?.SetPer(1, "场景准备完毕");
        SceneEventManager.instance.OnEvent(SceneEventEnum.ShowMap, target.Map);
        GameGlobalData.instance.mSeleteCharacter = null;
        if (SceneHelper.s_currentMapType == Map_Type.AreaFight)
            PlayerManager.instance.ShowAreaModle(true);
        else if (SceneHelper.s_currentMapType == Map_Type.TeamTower)
            UIEventManager.instance.OnEvent(UIEventEnum.TeamTowerRuns, false);
    }

    void Close(MapDef map)
    {
        _loading?.close();
        _loading = null;
        GameGlobalData.instance.mapData.m_isChangingMap = false;
        SceneEventManager.instance.OnEvent(SceneEventEnum.SceneChangeOver);
        UIEventManager.instance.OnEvent(UIEventEnum.MapChanged);
        UIRootInstrance.instance.ShieldAllUI(true);
        ShowTopButtons(map.Kind);
        MapVisits.instance.HasArrived = true;
        if (_kind.Flash && SceneHelper.Followed.Live() is { } hero)
        {
            IUnitEffects.Current.On(hero, Flash, EffectPlace.Plain, once: true);
            IUnitEffects.Current.PlaySound(FlashSound, hero);
        }
        SceneHelper.Do(Stage.Close);
        SceneHelper.Do(Stage.Start);
        ReleaseOldAssets();
        if (!Game.AutoLoginSuc)
            return;
        Game.AutoLoginSuc = false;
        NetworkHelper.CloseHoldOn();
    }

    /// <summary>Delayed, so that it does not slow the first frames on the new map. If another change is running by then, that
    /// one releases them when it ends.</summary>
    async void ReleaseOldAssets()
    {
        if (!await Delay(ReleaseDelaySeconds) || SceneHelper.bIsChangeScene)
            return;
        ObjectManager.instance.ClearCache();
        ResourceManager.instance.ClearCache();
        ResourceSystem.DelResource();
        Assets.ReleaseUnused();
    }

    /// <summary>Tells scripts where the top buttons are hidden; in the arena the countdown to the fight begins with it.</summary>
    static void ShowTopButtons(Map_Type type)
    {
        if (type is Map_Type.Copy_Map or Map_Type.Guild_Copy_Map or Map_Type.Dreamland_Map or Map_Type.FightLand)
            UIEventManager.instance.OnEvent(UIEventEnum.TopButtonsShown, false, type == Map_Type.FightLand);
        else if (type is not (Map_Type.Tower or Map_Type.Feast or (>= Map_Type.KungFu and <= Map_Type.TeamTower)))
            UIEventManager.instance.OnEvent(UIEventEnum.TopButtonsShown, true, false);
    }

    /// <summary>Returns to the login screen, unless the change is cancelled already.</summary>
    public void Leave(string text)
    {
        if (_isCancelled)
            return;
        Cancel();
        LoginFlow.Leave(LoginGoal.LoginGateway, text);
    }

    /// <summary>Updates the loading screen and waits a frame. False when the change was cancelled.</summary>
    async Task<bool> ReportProgress(float share, string what)
    {
        _loading?.SetPer(share, what);
        await Task.Yield();
        return !_isCancelled;
    }

    async Task<bool> Delay(float seconds)
    {
        await LoginTimers.Delay(seconds);
        return !_isCancelled;
    }
}
