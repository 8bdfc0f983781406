namespace Willowgate;

/// <summary>The numbers are the use types of a flight there.</summary>
public enum MapEntryKind { Npc = 1, Monster = 2, Door = 3 }

/// <summary>Something on a map to which the hero can be sent.</summary>
public sealed record MapEntry(MapEntryKind Kind, int Id, Cell Cell, string Name)
{
    /// <summary>Its name in the colour of a monster's rank.</summary>
    public string Caption { get; init; } = Name;

    public static List<MapEntry> Npcs(int map) =>
    [
        .. from place in NpcDefManager.GetNpcInfo(map)
           select new MapEntry(MapEntryKind.Npc, place.Key, place.Value, NpcDefManager.GetDataByID(place.Key)!.m_name),
    ];

    /// <summary>Named after the map behind them.</summary>
    public static List<MapEntry> Doors(int map) =>
    [
        .. from place in TransdoorsDefManager.GetTransdoorsInfo(map)
           let behind = MapDefManager.GetDataByID(TransdoorsDefManager.GetDataByID(place.Key)!.m_desMapId)
           where behind is not null
           select new MapEntry(MapEntryKind.Door, place.Key, place.Value, behind.m_name),
    ];

    /// <summary>The weakest first.</summary>
    public static List<MapEntry> Monsters(int map) =>
    [
        .. from place in MonsterrefreshDefManager.GetMonsterInfo(map)
           let row = MonsterPropertyDefManager.GetDataByID(place.Key)
           where row is not null
           orderby row.m_monster_type, row.m_level
           select new MapEntry(MapEntryKind.Monster, place.Key, place.Value,
               row.m_name) { Caption = $"[{ColourOf(row.m_monster_type)}]{row.m_name}[-]" },
    ];

    static string ColourOf(int rank) => rank switch { 1 => "C9CACF", 2 => "09E127", 3 => "E8DB0F", _ => "D71212" };
}

/// <summary>A mark on the map's picture.</summary>
public sealed class MapMarker : Component
{
    [Field] Label? caption = null;

    /// <summary>The time until a world boss returns.</summary>
    [Field] Label? timer = null;

    WorldBossInfo? _boss;
    Drawn<(int Boss, long Seconds)> _secondsLeft;

    public void Show(MapEntry entry, MapPicture picture)
    {
        Owner.Position = picture.PointOf(entry.Cell);
        caption?.Text = entry.Caption;
        _boss = timer is null ? null : WorldBossManager.instance.GetBossById(entry.Id);
    }

    /// <summary>Picture and name cover other cells of the map too, but a press there means this entry's own.</summary>
    void OnPressed() => EventDeleManager.instance.mapTouchPress?.Invoke(Ui.ToScreen(Owner.WorldPosition));

    protected override void OnFrame()
    {
        if (timer is not null && _secondsLeft.Update((_boss?.m_def.m_id ?? 0, _boss?.m_count?.restSeconds ?? -1)))
            timer.Text = _boss?.m_count?.GetTimeString() ?? "";
    }
}

/// <summary>A list beside the map; a click on an entry sends the hero there.</summary>
public sealed class MapPopList : Component
{
    const float AutoFightRange = 15;

    /// <summary>Around all rows together.</summary>
    const int Margin = 16;

    [Field] SceneObject caption = null!;
    [Field] Sprite bar = null!;
    [Field] Button entry = null!;
    [Field] ScrollView view = null!;
    [Field] SceneObject empty = null!;

    Grid Cells => entry.Owner.Parent!.Get<Grid>()!;

    /// <summary>Divides the height of two lists, one below the other. The lower one gets what it needs, up to a half; more
    /// only if the upper one leaves it.</summary>
    public static void Share(MapPopList upper, int count, MapPopList lower, int lowerCount)
    {
        var (first, last) = (upper.Owner.Get<Sprite>()!, lower.Owner.Get<Sprite>()!);
        float top = upper.Owner.Position.Y + first.Height / 2f, low = lower.Owner.Position.Y - last.Height / 2f;
        int pitch = (int)upper.Cells.CellHeight, rows = (first.Height + last.Height - 2 * Margin) / pitch;
        int below = Math.Min(Math.Max(lowerCount, 1), Math.Max(rows / 2, rows - count));
        upper.Resize(top, (rows - below) * pitch + Margin);
        lower.Resize(low + below * pitch + Margin, below * pitch + Margin);
    }

    void Resize(float top, int height)
    {
        Owner.Position = Owner.Position with { Y = top - height / 2f };
        var ground = Owner.Get<Sprite>()!;
        var (panel, cells) = (view.Owner.Get<Panel>()!, entry.Owner.Parent!);
        float grown = (height - ground.Height) / 2f;
        caption.Position += new Vector3(0, grown, 0);
        cells.Position += new Vector3(0, grown, 0);
        panel.ClipRect += new Vector4(0, 0, 0, 2 * grown);
        bar.Height += (int)(2 * grown);
        ground.Height = height;
    }

    public void SetPop(List<MapEntry> entries)
    {
        empty.Active = entries.Count == 0;
        Rows.Fill(entry, entries, static (button, shown) =>
        {
            button.Caption!.Text = shown.Caption;
            button.Owner.Child("icon")!.Get<Sprite>()!.Picture = shown.Kind switch
            {
                MapEntryKind.Npc => "bubble",
                MapEntryKind.Door => "hud.gate",
                _ => "paw",
            };
            button.Clicked.Set(() => OnItemClick(shown));
        });
        view.ToStart();
    }

    static void OnItemClick(MapEntry chosen)
    {
        var auto = AutoRealize.instance;
        auto.CloseReset();
        GameGlobalData.instance.mSeleteCharacter = null;
        var goal = chosen.Cell;
        if (chosen.Kind == MapEntryKind.Npc)
            goal = MapControl.Instance.CellBeside(goal);
        TaskAutoRoute.instance.AutoRoute(new(GameGlobalData.instance.mapData.m_mapID, goal), null,
            chosen.Kind == MapEntryKind.Monster ? Hunt : null);
        (auto.UseType, auto.UseId) = ((int)chosen.Kind, chosen.Id);
        EventDeleManager.instance.mapCurrentMenusClick?.Invoke(Define.CellToWorld(goal));
    }

    static void Hunt()
    {
        AutoRealize.instance.BeginAutoFight(true, AutoFightRange);
        TaskUnderWay.StayHere();
    }
}
