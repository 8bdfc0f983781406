namespace Willowgate;

/// One change of map, from the announcement until the player takes over.
sealed class MapChange(ChangeMapTypeEnum kind, MapTarget target)
{
    const string Scene = "map2D_7", Flash = "chuansong_buff";
    const int FlashSound = 4032, TopButtonsInFight = 7;

    /// The first loading screen stays until the player has seen the full bar.
    const float LastLook = 0.2f;
    const float FirstLook = 0.5f;

    readonly MapChangeKind _kind = MapChangeKind.All[kind];
    UILoading? _loading;
    bool _isOver;

    /// It stops at its next step.
    public void End()
    {
        _isOver = true;
        if (_loading is not null)
            UIManager.instance.CloseUI<UILoading>();
    }

    public async Task Run()
    {
        if (MapDefManager.GetDataByID(target.Map) is not { } map)
        {
            Log.Error($"There is no map {target.Map}");
            return;
        }
        if (_kind.ClosesWindows)
            UIManager.instance.CloseAllUI();
        Begin();
        Open();
        if (!await Tell(0.1f, "开始加载场景"))
            return;
        SceneHelper.Do(Stage.Clear);
        if (!await Tell(0.3f, "加载场景") || !await Load(map) || !await Tell(0.5f, "开始创建主角"))
            return;
        MakeHero();
        if (!await Tell(0.6f, "创建完成") || !await ShowGround(map) || !await Tell(0.7f, "设置相机"))
            return;
        SceneHelper.Do(Stage.Things);
        if (!await Tell(0.8f, "检测安全区域"))
            return;
        Confirm();
        Finish();
        if (!Helpers.instance.OneFaceLoading && !await Pause(LastLook))
            return;
        Close(map);
    }

    /// The record of the present map changes now, not when the change was announced.
    void Begin()
    {
        var data = GameGlobalData.instance.mapData;
        (data.m_mapID, data.m_isChangingMap) = (target.Map, kind != ChangeMapTypeEnum.Enter_Game);
        if (target.Copy != 0)
            data.m_copyMapConfigID = target.Copy;
        SceneEventManager.instance.OnEvent(SceneEventEnum.SceneChange);
    }

    /// Who comes into the world sees the loading screen; who returns after a lost connection, only the wait overlay.
    void Open()
    {
        Helpers.changeSceneState = ChangeSceneState.ChangeStart;
        if (SceneHelper.Followed.Live() is not null)
            return;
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
        SceneHelper.s_currentMapType = map.m_type;
        SceneHelper.Do(Stage.Load);
        PoolManager.instance.Clear();
        if (Scenes.Current != Scene)
            for (var scene = Scenes.Load(Scene); !scene.Done;)
                await System.Threading.Tasks.Task.Yield();
        return !_isOver;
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

    /// Cells, then the ground around the hero, then the view of it: until then the old map is seen.
    async Task<bool> ShowGround(MapDef map)
    {
        _loading?.SetPer(0.65f, "地图初始化");
        var control = MapControl.Instance;
        if (!await control.Enter(map.m_map_resources) || _isOver)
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
            await ground.Enter(control.Source!, control.GetWidth, control.GetHeight, new(place.X * Define.MapGridX, 0, place.Z * Define.MapGridZ));
        if (!_isOver && camera.IsAlive && SceneHelper.Followed.Live() is { } hero)
            camera.Owner.GetOrAdd<CameraAngleFollowMgr>().SetTag(hero);
        return !_isOver;
    }

    void Confirm()
    {
        if (_kind.Request?.Invoke(target) is not { } request)
            return;
        SceneHelper.IsUnconfirmed = true;
        GatewayClient.Inst.Send(request);
        DebugHelper.Log(DebugTypeEnum.RunningLog, $"MapChangeOverSendMessage + {request}");
    }

    void Finish()
    {
        Helpers.changeSceneState = ChangeSceneState.ChangeEnd;
        UIManager.instance.CloseAllUI();
        UIManager.instance.OpenUI<UIMessage>();
        UIManager.instance.OpenUI<UIMessageNew>();
        SceneHelper.Do(Stage.Over);
        if (MapconfigDefManager.GetDataByID(target.Map) is { m_musicID: > 0 } config)
            IStage.Current.Music(config.m_musicID, restart: false);
        _loading?.SetPer(1, "场景准备完毕");
        SceneEventManager.instance.OnEvent(SceneEventEnum.ShowMap, target.Map);
        GameGlobalData.instance.mSeleteCharacter = null;
        if (SceneHelper.s_currentMapType == (int)CommonEnum.Map_Type.AreaFight)
            PlayerManager.instance.ShowAreaModle(true);
        else if (SceneHelper.s_currentMapType == (int)CommonEnum.Map_Type.TeamTower)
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
        ShowTopButtons(map.m_type);
        Helpers.instance.OneFaceLoading = true;
        if (_kind.Flash && SceneHelper.Followed.Live() is { } hero)
        {
            IUnitEffects.Current.On(hero, Flash, EffectPlace.Plain, once: true);
            IUnitEffects.Current.PlaySound(FlashSound);
        }
        SceneHelper.Do(Stage.Close);
        Tidy();
        if (!Game.AutoLoginSuc)
            return;
        Game.AutoLoginSuc = false;
        WinMain.CloseHoldOn();
    }

    /// What only the old map needed goes when the player has seen the new one.
    async void Tidy()
    {
        if (await Pause(FirstLook))
            Assets.ReleaseUnused();
    }

    /// Copies and fights have buttons of their own there; some activities keep theirs.
    static void ShowTopButtons(int type)
    {
        if (type is 2 or 4 or 5 or TopButtonsInFight)
            UIEventManager.instance.OnEvent(UIEventEnum.TopButtonsShown, false, type == TopButtonsInFight);
        else if (type is not (6 or 8 or (>= 10 and <= 15)))
            UIEventManager.instance.OnEvent(UIEventEnum.TopButtonsShown, true, false);
    }

    /// Back to the login screen, unless the player is on the way there.
    void Leave(string text)
    {
        if (_isOver)
            return;
        End();
        LoginFlow.Leave(LoginGoal.LoginGateway, text);
    }

    /// Says how far it is, and goes on in the next frame; false when it is over.
    async Task<bool> Tell(float share, string what)
    {
        _loading?.SetPer(share, what);
        await System.Threading.Tasks.Task.Yield();
        return !_isOver;
    }

    async Task<bool> Pause(float seconds)
    {
        for (double end = Clock.Time + seconds; Clock.Time < end && !_isOver;)
            await System.Threading.Tasks.Task.Yield();
        return !_isOver;
    }
}
