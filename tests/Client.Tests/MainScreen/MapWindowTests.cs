using System.Numerics;
using FileHost = Willowgate.PracticeServer.FileHost;

namespace Willowgate.Tests.MainScreen;

public sealed class MapWindowTests : InGame
{
    const int Town = 1001, Field = 1002, BattleField = 1004, Wastes = 30001, Courier = 3004;

    static int MapId => GameGlobalData.instance.mapData.m_mapID;

    void PressCell(Cell cell, int right = 0, int up = 0) =>
        PressAt("UIMap/minimap", Find("UIMap").Below<MapCurrent>()!.Picture.PointOf(cell) + new Vector3(right, up, 0));

    void PressAt(string path, Vector3 place)
    {
        var point = Ui.ToScreen(Find(path).ToWorld(place));
        Press($"@{MathF.Round(point.X)},{MathF.Round(Screen.Height - point.Y)}");
    }

    [Theory]
    [InlineData(Town)]
    [InlineData(Field)]
    public void Marker_tap_and_minimap_name_the_same_cell_in_every_corner(int map)
    {
        Enter();
        foreach (var (right, low) in new[] { (0, 0), (1, 0), (0, 1), (1, 1) })
        {
            Command($"map {map}");
            var grid = MapControl.Instance.Finder!.Grid;
            var corner = new Vector2(right * grid.Width, low * grid.Height);
            var cell = Enumerable.Range(0, grid.Width * grid.Height).Select(i => new Cell(i % grid.Width, i / grid.Width))
                .Where(cell => grid.IsFree(cell.X, cell.Z)).MinBy(cell => Vector2.Distance(new(cell.X, cell.Z), corner));
            Command($"map {map} {cell.X} {cell.Z}");
            var minimap = Find("UIMain/TopRight").Get<MinMap>()!;
            var arrow = Find("UIMain/minimap/hero").Position;
            Assert.Equal(cell, minimap.Picture.CellAt(minimap.Centre + arrow));
            Assert.True(arrow.Length() < 103);

            Press("UIMain/map");
            var marker = Find("UIMap/mMainFlag");
            Assert.Equal((right == 1, low == 1), (marker.Position.X > 0, marker.Position.Y < 0));
            var point = Ui.ToScreen(marker.WorldPosition);
            Press($"@{MathF.Round(point.X)},{MathF.Round(Screen.Height - point.Y)}");
            Assert.Equal($"({cell.X},{cell.Z})", Read("UIMap/targetPosLab"));
        }
    }

    [Fact]
    public void A_tap_mounts_the_hero_and_the_dots_vanish_behind_him()
    {
        Enter();
        Press("UIMain/minimap");
        PressCell(new(86, 50));
        int dots = FindAll("UIMap/route/point").Count;
        Assert.InRange(dots, 3, 4);
        Until(() => FindAll("UIMap/route/point").Count == dots - 1);
        Until(() => Hero.At == new Cell(86, 50));
        Assert.True(Hero.IsMount() && !Sees("UIMap/route/point"));
    }

    [Fact]
    public void Entries_lead_to_what_they_name_and_the_shoe_flies_there()
    {
        Enter();
        Command("prop 18 0");
        Command("level 30");
        Press("UIMain/map");
        Press("UIMap/places/柳门郊野");
        Press("UIMap/close");
        Assert.Equal("x20", Read("UIMain/FindWay/fly"));
        Until(() => MapId == Field && !SceneHelper.bIsChangeScene, 30);

        Press("UIMain/map");
        Press("UIMap/monsters/掘骨者");
        Press("UIMap/close");
        Press("UIMain/FindWay/fly");
        Assert.Equal((MapEntry.Monsters(Field).Single(entry => entry.Name == "掘骨者").Cell, 19), (Hero.At, Travel.Shoes));

        Press("UIMain/map");
        Press("UIMap/monsters/掘骨者");
        Until(() => AutoRealize.instance.AutoFightState);
    }

    /// <summary>Whoever hunts there alone would be drawn to a pack that is too strong for him.</summary>
    [Theory]
    [InlineData(Field)]
    [InlineData(Wastes)]
    public void The_list_leads_to_monsters_with_no_much_stronger_ones_near(int map)
    {
        const int HuntingRange = 15, MostLevelsAbove = 10;
        var packs = MonsterrefreshDefManager.data.Values.Where(row => row.m_map_id == map).ToArray();
        var tooStrong = from entry in MapEntry.Monsters(map)
                        where Row(entry.Id).m_monster_type == 1
                        from pack in packs
                        where Row(pack.m_monster_id).m_level > Row(entry.Id).m_level + MostLevelsAbove
                            && entry.Cell.StepsTo(new(pack.m_bornx, pack.m_borny)) - pack.m_radius < HuntingRange
                        select $"{pack.m_monster_name} near {entry.Name}";
        Assert.Empty(tooStrong);

        static MonsterPropertyDef Row(int monster) => MonsterPropertyDefManager.data[monster];
    }

    [Fact]
    public void Teleport_stones_world_page_and_coachman_put_him_where_they_say()
    {
        Enter();
        Press("UIMain/map");
        Press("UIMap/teleport");
        Assert.Contains("请先选择目标点", Tips);
        PressCell(new(86, 50));
        Press("UIMap/世界");
        Press("UIMap/当前");
        Press("UIMap/teleport");
        Assert.Equal((new Cell(86, 50), 20), (Hero.At, Travel.Shoes));

        Press("UIMain/map");
        Press("UIMap/random");
        Assert.Equal((Town, true), (MapId, Hero.At != new Cell(86, 50)));
        Press("UIMap/close");

        foreach (var (button, map) in new[] { ("前往沙场", BattleField), ("回青柳镇", Town) })
        {
            FlyTo("field");
            Assert.Equal(Field, MapId);
            PressWorld(NpcManager.instance.Find(95001)!.Owner.Position);
            Until(IsOpen<UINPCTrans>);
            Press("UINPCTrans/" + button);
            Assert.Equal(map, MapId);
        }
        Assert.Equal(16, Travel.Shoes);

        FlyTo("field");
        Press("UIMain/map");
        Press("UIMap/home");
        Assert.Equal(Town, MapId);
    }

    /// <summary>A door opens to a step, so whoever only landed on it would stand there.</summary>
    [Theory]
    [InlineData("幽石洞", true, 1003)]
    [InlineData("幽石洞", false, 1003)]
    [InlineData("荒骨原", false, Field)]    // too high for him: he is told, and stays
    public void A_flight_to_a_door_leads_through_it(string place, bool isByShoe, int map)
    {
        Enter();
        Command("level 13");
        Command($"map {Field}");
        Press("UIMain/map");
        Press("UIMap/places/" + place);
        if (isByShoe)
            Press("UIMap/close");
        Press(isByShoe ? "UIMain/FindWay/fly" : "UIMap/teleport");
        Wait(1);
        Assert.Equal((map, map == Field), (MapId, Tips.Contains("达到25级")));
    }

    [Fact]
    public void An_unanswered_flight_holds_the_hero_for_five_seconds_and_costs_nothing()
    {
        Enter();
        Command($"silent {nameof(c2gs_pre_transfer_shoes)}");
        FlyTo("field");
        var start = Hero.At;
        PressKey(Key.Right, 0.5);
        Assert.Equal(start, Hero.At);
        Until(() => Tips.Contains("传送没有响应"), 5);
        PressKey(Key.Right, 0.5);
        Assert.Equal((true, 20), (Hero.At != start, Travel.Shoes));
    }

    [Fact]
    public void A_new_role_is_offered_shoes_and_told_the_level_and_a_lost_minimap_leaves_no_old_picture()
    {
        Enter(SampleRole.New);
        Command("task none");
        FlyTo("field");
        Assert.True(Sees("UICommonHint/商城购买"));
        Press("UICommonHint/取消");
        Press("UIMap/ring");
        Assert.Contains("达到45级", Tips);
        Assert.Empty(Sent<c2gs_pre_transfer_shoes>());

        Command("lose 1002.png");
        Command("map 1002");
        Assert.Null(Find("UIMain/minimap/ground").Get<Image>()!.Texture);
        Assert.Single(Lines, line => line.Contains("下载错误"));
        Assert.Equal(4, SceneObject.Find("Set [UIProtal]")!.ChildCount);
        Press("UIMain/map");
        Assert.True(Sees("UIMap/monsters/苍狼王"));
    }

    void FlyTo(string place)
    {
        Press("UIMain/map");
        Press("UIMap/世界");
        Press("UIMap/WorldMapObj/" + place);
        Press("UICommonHint/确定");
    }

    /// <summary>Beside the minimap's box the hero would take the press for a step, and leave his route.</summary>
    [Fact]
    public void The_minimaps_rim_opens_the_map_and_a_destinations_name_leads_there()
    {
        Enter();
        PressAt("UIMain/TopRight/minimap", new(-100, 0, 0));
        Press("UIMap/世界");
        PressAt("UIMap/WorldMapObj/field/plate", default);
        Assert.True(IsOpen<UICommonHint>());
    }

    /// <summary>There the cell below the pointer is blocked, or a gate is near.</summary>
    [Theory]
    [InlineData(Town, "绣娘", 0, 7)]
    [InlineData(Town, "东门驿卒", 6, 0)]
    [InlineData(Field, "掷骨者", -8, -19)]    // its name
    public void A_press_anywhere_on_a_mark_means_its_place(int map, string name, int right, int up)
    {
        Enter();
        Command($"map {map}");
        Press("UIMain/map");
        var cell = MapEntry.Npcs(map).Concat(MapEntry.Monsters(map)).Single(entry => entry.Name == name).Cell;
        PressCell(cell, right, up);
        Assert.Equal($"({cell.X},{cell.Z})", Read("UIMap/targetPosLab"));
        Assert.True(AutoRealize.instance.IsAutoMove);
    }

    /// <summary>Beside the gate's own cell some are blocked.</summary>
    [Theory]
    [InlineData(12, 0)]
    [InlineData(0, -12)]
    [InlineData(0, -28)]    // its name
    public void A_press_anywhere_on_a_gate_leads_through_it(int right, int up)
    {
        Enter();
        Command("level 13");
        Command($"map {Field} 98 30");
        Press("UIMain/map");
        PressCell(MapEntry.Doors(Field).Single(static door => door.Name == "幽石洞").Cell, right, up);
        Until(() => MapId == 1003, 10);
    }

    /// <summary>For a single destination either column may name the map.</summary>
    [Theory]
    [InlineData("1002", "")]
    [InlineData("", "1002")]
    public void A_courier_leads_where_his_row_says(string only, string several)
    {
        Enter();
        VisitCourier(new() { m_id = Courier, m_function = "1", m_sell = only, m_transmission_map = several });
        Press("UINPCTrans/destination");
        Assert.Equal(Field, MapId);
    }

    [Fact]
    public void Many_destinations_and_drops_stay_within_the_page()
    {
        Enter();
        VisitCourier(new()
        {
            m_id = Courier, m_function = "1", m_transmission_type = 4, m_uiname = "一;二;三;四;五",
            m_drop = "20001,20002,20003,20011,20012,20013,20021,20022",
        });
        var page = Find("UINPCTrans");
        // Beyond the talk begins the border of the frame.
        float edge = Ui.Bounds(Find("UINPCTrans/talk"), page).Right;
        foreach (string end in (string[])["destination#1", "destination#5", "itemSingle#8/icon"])
        {
            var area = Ui.Bounds(Find($"UINPCTrans/{end}"), page);
            Assert.True(-edge <= area.X && area.Right <= edge, $"{end} {area}");
        }
    }

    void VisitCourier(NpcDef row)
    {
        Command("place 87 50");
        Until(static () => NpcManager.instance.Find(Courier) is not null);
        NpcDefManager.Load([.. NpcDefManager.data.Values.Where(static known => known.m_id != Courier), row]);
        NpcManager.instance.Find(Courier)!.OnClick();
        Until(IsOpen<UINPCTrans>);
        Settle();
    }
}
