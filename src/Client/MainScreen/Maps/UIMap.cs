namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>The map's picture was pressed at this point of the screen.</summary>
    public Action<Vector2>? mapTouchPress;

    /// <summary>An entry of the map's lists was chosen; it stands at this position in the world.</summary>
    public Action<Vector3>? mapCurrentMenusClick;
}

[Window(FullScreen = true)]
public sealed class UIMap : UIPanelBase<MapCurrent, UIDataInfoBase>;

/// <summary>The map window: the present map with its markers, lists and stones, and the page of the world.</summary>
public sealed class MapCurrent : UIPanelControl
{
    const int RandomStone = 51, TownStone = 10002, MapWithoutMonsters = 50000;

    /// <summary>A dot of the route stands on each so many cells.</summary>
    const int DotSpacing = 8;

    [Field] Toggle CurrentMapBtn = null!;
    [Field] SceneObject CurrentMapObj = null!, WorldMapObj = null!, mMainFlag = null!, mTargetFlag = null!, point = null!;
    [Field] MapMarker m_NpcFlag = null!, m_TransFlag = null!, m_MonsterFlag = null!;
    [Field] MapPopList places = null!, monsters = null!;
    [Field] Sprite well = null!;
    [Field] Image minimap = null!;
    [Field] Label CurrentMapName = null!, curPosLab = null!, targetPosLab = null!;
    [Field] List<Button> stones = [];

    /// <summary>The cell that was chosen.</summary>
    Cell? muB;
    Drawn<Cell> _heroCell;
    Drawn<(int, Cell)> _route;

    [Own] public MapPicture Picture { get; private set; }

    static int MapId => GameGlobalData.instance.mapData.m_mapID;
    static AutoRealize Auto => AutoRealize.instance;

    public override void Show()
    {
        (muB, _route) = (null, default);
        mTargetFlag.Active = targetPosLab.Owner.Active = false;
        CurrentMapBtn.SetQuietly(true);
        CurrentMapBtnCallBack();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(UIEventEnum.MapPathRecover, MapPathMove);
    }

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.mapTouchPress, OnTouch);
        Listen(() => ref EventDeleManager.instance.mapCurrentMenusClick, SetTargetFlag);
        Listen(SceneEventManager.instance, SceneEventEnum.showMiniMap, ShowPicture);
    }

    protected override void OnFrame()
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return;
        (mMainFlag.Position, mMainFlag.Angles) = (Picture.PointOf(hero.Owner.Position), MapPicture.ArrowAngles(hero.Owner));
        if (_heroCell.Update(hero.At))
            curPosLab.Text = $"({hero.At.X},{hero.At.Z})";
        var path = Auto.GetPathPosList;
        int length = Auto.IsAutoMove && !Auto.AutoFightState ? path.Count : 0;
        if (_route.Update((length, length > 0 ? path[0] : default)))
            DrawRoute(path, length);
    }

    void CurrentMapBtnCallBack()
    {
        (CurrentMapObj.Active, WorldMapObj.Active) = (true, false);
        Picture = MapPicture.Fitted(new(well.Width - 24, well.Height - 24));
        (minimap.Width, minimap.Height) = ((int)Picture.Size.X, (int)Picture.Size.Y);
        ShowPicture();
        CurrentMapName.Text = MapconfigDefManager.GetDataByID(MapId)?.m_mapName ?? "";
        foreach (var stone in stones)
            stone.Usable = SceneHelper.s_currentMapType == Map_Type.World_Map;

        var (npcs, doors) = (MapEntry.Npcs(MapId), MapEntry.Doors(MapId));
        var beasts = MapId == MapWithoutMonsters ? [] : MapEntry.Monsters(MapId);
        ShowMarkers(m_NpcFlag, npcs);
        ShowMarkers(m_TransFlag, doors);
        ShowMarkers(m_MonsterFlag, beasts);
        List<MapEntry> targets = [.. doors.DistinctBy(static door => door.Name), .. npcs];
        MapPopList.Share(places, targets.Count, monsters, beasts.Count);
        places.SetPop(targets);
        monsters.SetPop(beasts);
    }

    void WorldMapBtnCallBack() => (CurrentMapObj.Active, WorldMapObj.Active) = (false, true);

    void ShowPicture() => minimap.Texture = MapControl.Instance.GetMinMap();

    void ShowMarkers(MapMarker first, List<MapEntry> entries) => Rows.Fill(first, entries, (marker, entry) => marker.Show(entry, Picture));

    /// <summary>The route lists its goal first and shrinks as the hero walks, so the dots keep
    /// their places and vanish behind him.</summary>
    void DrawRoute(IReadOnlyList<Cell> path, int length)
    {
        int dots = 0;
        for (int i = DotSpacing; i < length; i += DotSpacing)
            Rows.Take(point, dots++).Position = Picture.PointOf(path[i]);
        Rows.HideFrom(point, dots);
        if (length > 0)
            ShowTarget(path[0]);
    }

    void ShowTarget(Cell cell)
    {
        mTargetFlag.Active = targetPosLab.Owner.Active = true;
        mTargetFlag.Position = Picture.PointOf(cell);
        targetPosLab.Text = $"({cell.X},{cell.Z})";
    }

    void SetTargetFlag(Vector3 position) => ShowTarget((muB = Define.WorldToCell(position)).Value);

    void OnPicturePressed() => EventDeleManager.instance.mapTouchPress?.Invoke(Input.Pointer);

    void OnTouch(Vector2 screenPoint)
    {
        if (Picture.CellAt(minimap.Owner.ToLocal(Ui.ToWorld(screenPoint))) is not { } cell
            || MainCharacter.instance?.controller is not { } hero)
            return;
        muB = cell;
        ShowTarget(cell);
        Auto.CloseReset();
        (Auto.UseType, Auto.UseId) = (0, 0);
        GameGlobalData.instance.mSeleteCharacter = null;
        MapPathMove(cell);
        if (!Auto.IsAutoMove || !hero.IsAutoRidingState || hero.IsMount() || Helpers.instance.CannotUseMountByMap)
            return;
        UIEventManager.instance.OnEvent(UIEventEnum.AutoRidingState);
        Helpers.instance.UpOrDownMount(true);
        UIEventManager.instance.OnEvent(UIEventEnum.MapPathExecute, cell);
    }

    static void MapPathMove(Cell cell) => Auto.WalkTo(new AutoTarget(MapId, cell));

    void TransformRightnnow()
    {
        if (muB is not { } cell)
            UIMessageNew.AddString("请先选择目标点");
        else if (!MapControl.Instance.IsWalkOrRun(cell.X, cell.Z))
            UIMessageNew.AddString("目标点不可行走");
        else if (Travel.Fly(MapId, cell.X, cell.Z, Travel.ToCell))
            CloseUI();
    }

    void ClickTransSuiji() => UseStone(RandomStone, "随机传送石不足");

    void ClickTransHuicheng()
    {
        if (UseStone(TownStone, "回城石不足"))
            CloseUI();
    }

    static bool UseStone(int item, string missing)
    {
        var bag = ItemManager.instance;
        if (bag.GetItemByItemId(item) is not (>= 0 and var slot) || bag.GetItem(slot) is not { } stone)
        {
            UIMessageNew.AddString(missing);
            return false;
        }
        if (item == RandomStone && MainCharacter.instance?.controller is { } hero)
        {
            hero.CloseAutoFightAndRestore();
            hero.Stop(-1, -1);
            hero.SwitchTransferState(true);
        }
        Auto.CloseReset();
        UIEventManager.instance.OnEvent(UIEventEnum.ControlKeyEnd);
        ItemActions.Use(stone);
        return true;
    }
}

/// <summary>A destination on the page of the world: flies there for two shoes.</summary>
public sealed class MapMaxButton : Component
{
    const int NotOpen = -1, ShoesNeeded = 2, QuestionText = 901500, NotOpenText = 901501;

    public int TargetMapID = NotOpen;

    [Field] Label caption = null!, level = null!;
    [Field] SceneObject here = null!;

    protected override void OnEnabled()
    {
        here.Active = TargetMapID == GameGlobalData.instance.mapData.m_mapID;
        if (MapDefManager.GetDataByID(TargetMapID) is { } map)
            (caption.Text, level.Text) = (map.m_name, map.m_minLevel > 1 ? $"{map.m_minLevel}级可进入" : "");
    }

    async void SendMapMsg()
    {
        if (TargetMapID == NotOpen)
            Helpers.SendMessage(NotOpenText);
        else if (TargetMapID != 0 && Travel.CheckLevel(TargetMapID)
            && await IStage.Current.Confirm(Helpers.Language(QuestionText))
            && Travel.CheckShoes(ShoesNeeded) && await Travel.ConfirmLeaving(TargetMapID)
            && Travel.Fly(TargetMapID, 0, 0, Travel.ToMap))
            UIManager.instance.CloseUI<UIMap>();
    }
}
