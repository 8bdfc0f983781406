using Willowgate.Tests.Combat;

namespace Willowgate.Tests.MainScreen;

/// <summary>Signs, numbers and plates over the ground leave people and controls in sight.</summary>
public sealed class FaceTests : InFight
{
    const double FrameSeconds = 1 / 30.0, FightSeconds = 60, SpawnSeconds = 8;

    /// <summary>World units over the ground, and interface units from its middle.</summary>
    const float FaceHeight = 1.06f, FaceRadius = 27;

    /// <summary>A number that is so faint has been read.</summary>
    const float FadedAlpha = 0.5f;

    const int Fox = 40021;
    const string Plant = "草药丛";

    [Theory]
    [InlineData(SampleRole.Warrior)]
    [InlineData(SampleRole.Mage)]
    public void In_a_fight_neither_the_targets_sign_nor_a_number_covers_the_heros_face(SampleRole role)
    {
        EnterWastes(role, map: 1002);
        Command("place 100 70");
        Press("UIMain/auto");
        HUDText.instance.Added += static (number, _) =>
            Assert.True(HUDText.instance.Shown[^1].Owner.Below<Panel>()!.Alpha > 0.9f, $"{number} cannot be seen at its start");
        HashSet<string> sides = [];
        for (int frame = 0; frame < FightSeconds / FrameSeconds; frame++)
        {
            if (frame % (int)(SpawnSeconds / FrameSeconds) == 0)
                Command("spawn 2003 4");
            Wait(FrameSeconds, FrameSeconds);
            foreach (var number in HUDText.instance.Shown)
                if (number.Owner.Below<Panel>()!.Alpha > 0)
                    Assert.False(IsOnFace(AreaOf(number)), $"{number.Number} at {Clock.Time}");
            if (GameGlobalData.instance.seleteCharacter is not { } target || target.Owner.Below<HUDHead>() is not { Owner.ActiveInScene: true } sign)
                continue;
            Assert.False(IsOnFace(AreaOf(sign)), $"The sign of {target.m_info.m_name} at {Clock.Time}");
            var way = target.Owner.WorldPosition - Hero.Owner.WorldPosition;
            sides.Add(Math.Abs(way.X) > Math.Abs(way.Z) ? (way.X > 0 ? "right" : "left") : way.Z > 0 ? "above" : "below");
        }
        Assert.Equal(["above", "below", "left", "right"], sides.Order());
        Assert.NotEmpty(Numbers);
    }

    /// <summary>Two dummies stand side by side: he at their left, then below or above them.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(1, -1)]
    [InlineData(2, -1)]
    [InlineData(1, -2)]
    public void Numbers_cover_neither_the_heros_sign_nor_those_of_a_neighbour(int x, int z)
    {
        EnterWastes(SampleRole.Warrior);
        var far = Spawn(Dummy);
        StepAside(-1, 0);
        MonsterBase[] dummies = [far, Spawn(Dummy)];
        StepAside(x, z);
        for (int blow = 0; blow < 2; blow++)
        {
            dummies[0].OtherEffect(new() { effect_type = (int)Effect_Type.Boom_Hit, data = 3328 }, 0, 0);
            Wait(0.2);
            dummies[1].OnShowDamage(1442, false);
            Assert.True(HUDText.instance.Shown.Count > 1);
            for (int frame = 0; frame < 12; frame++)
            {
                Wait(FrameSeconds, FrameSeconds);
                var numbers = HUDText.instance.Shown.Where(static number => number.Owner.Below<Panel>()!.Alpha > FadedAlpha);
                Rect[] shown = [AreaOf(Hero.Owner.Below<HUDHead>()!), .. numbers.Select(AreaOf)];
                for (int i = 1; i < shown.Length; i++)
                    Assert.DoesNotContain(shown[..i], other => IsOver(shown[i], other));
            }
        }
    }

    /// <summary>The dummy stands just below him.</summary>
    [Fact]
    public void The_sign_of_a_monster_does_not_lie_on_the_heros_face_before_or_after_it_is_his_target()
    {
        EnterWastes(SampleRole.Warrior);
        var dummy = Spawn(Dummy);
        var sign = dummy.Owner.Below<SignFade>()!.Owner.Get<Panel>()!;
        Shows(1);
        StepAside(1, -1);
        Shows(0);
        GameGlobalData.instance.mSeleteCharacter = dummy;
        Shows(1);
        GameGlobalData.instance.mSeleteCharacter = null;
        Shows(0);
        StepAside(3, 0);
        Shows(1);

        void Shows(float alpha)
        {
            Wait(0.5);
            Assert.Equal(alpha, sign.Alpha);
        }
    }

    /// <summary>It lies two cells behind him.</summary>
    [Fact]
    public void The_name_of_loot_does_not_lie_on_the_heros_face()
    {
        const int Sword = 10211;
        EnterWastes(SampleRole.Warrior);
        DropItemManager.instance.AutoPick = false;
        DropItemManager.instance.Add(1, new(Hero.At.X, Hero.At.Z - 2), Sword, 0, 0);
        Wait(FrameSeconds, FrameSeconds);
        List<Label> texts = [];
        DropItemManager.instance.Dic[1].View!.Owner.AllBelow(texts);
        var name = texts.Single(static text => text.Text.Length > 0);
        Assert.Equal(0, name.Alpha);
        StepAside(2, 0);
        Assert.Equal(1, name.Alpha);
        StepAside(-2, 0);
        Assert.Equal(0, name.Alpha);
    }

    /// <summary>With all buttons that a grown role has.</summary>
    [Fact]
    public void The_first_picture_of_the_town_shows_the_faces_of_its_people()
    {
        Enter();
        Wait(1);
        var camera = Camera.Main!;
        var people = PlayerManager.instance.All.Concat<CharacterBase>(NpcManager.instance.All)
            .Where(unit => unit.m_info.m_name != Plant && new Rect(0, 0, Screen.Width, Screen.Height).Contains(FaceOf(unit, camera)))
            .ToList();
        Assert.InRange(people.Count, 6, 20);
        Assert.Empty(people.Where(unit => Ui.Top(FaceOf(unit, camera)) is not null).Select(static unit => unit.m_info.m_name));
    }

    /// <summary>A companion stands in front of an owner who looks away.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_companions_name_does_not_lie_on_its_owners_face(bool rides)
    {
        Enter();
        HolyPets.Summon(Fox);
        if (rides)
            Helpers.instance.UpOrDownMount(true);
        Until(() => Hero.IsMount() == rides);
        Until(() => GraceManager.instance.Find(Fox, Hero.m_info.m_ID)?.Owner.Below<SignFade>() is not null);
        var companion = GraceManager.instance.Find(Fox, Hero.m_info.m_ID)!;
        var sign = companion.Owner.Below<SignFade>()!.Owner.Get<Panel>()!;
        if (!rides)
            PressKey(Key.Up, 0.5);
        Wait(1.5);
        Assert.Equal(0, sign.Alpha);
        // That of somebody else would be faint there.
        companion.m_info.masterId = 0;
        Wait(0.5);
        Assert.Equal(0.4f, sign.Alpha);
    }

    static Vector2 FaceOf(CharacterBase unit, Camera camera) =>
        camera.WorldToScreen(unit.Owner.WorldPosition + Space.Up * FaceHeight).AsVector2();

    [Fact]
    public void A_doors_plate_is_hidden_under_a_control()
    {
        Enter();
        var plate = SceneObject.Find("Set [UIProtal]")!.Child(0);
        var button = Find("UIMain/UIPlayerBag");
        button.WorldPosition = Ui.ToWorld(Camera.Main!.WorldToScreen(plate.WorldPosition).AsVector2());
        Wait(0.5);
        Assert.Equal(0, plate.Get<Panel>()!.Alpha);
        button.Active = false;
        Wait(0.5);
        Assert.Equal(1, plate.Get<Panel>()!.Alpha);
    }

    /// <summary>He walks around the door.</summary>
    [Fact]
    public void A_doors_plate_does_not_lie_on_the_heros_face_or_sign()
    {
        Enter();
        MapClick.instance.Enabled = false;
        var plate = SceneObject.Find("Set [UIProtal]")!.Child(0);
        var (door, panel, sprite) = (Define.WorldToCell(plate.WorldPosition), plate.Get<Panel>()!, plate.Get<Sprite>()!);
        HashSet<bool> seen = [];
        for (int z = -3; z <= 4; z++)
            for (int x = 0; x <= 3; x++)
            {
                if (!MapControl.Instance.IsWalkOrRun(door.X + x, door.Z + z))
                    continue;
                Command($"place {door.X + x} {door.Z + z}");
                Wait(0.5);
                bool isSeen = panel.Alpha > 0;
                seen.Add(isSeen);
                var area = AreaOf(plate.WorldPosition, sprite.Width, sprite.Height);
                Assert.False(isSeen && (IsOnFace(area) || IsOver(area, AreaOf(Hero.Owner.Below<HUDHead>()!))), $"{x} {z}");
            }
        Assert.Equal(2, seen.Count);
    }

    /// <summary>Titles make a sign so high that it ends under the buttons at the top of the screen.</summary>
    [Fact]
    public void Titles_under_a_button_do_not_take_the_name_and_the_health_bar_with_them()
    {
        Enter();
        Command("prop 112 1");
        Wait(0.5);
        var sign = Hero.Owner.Below<HUDHead>()!;
        var (whole, health) = (sign.Owner.Parent!.Get<Panel>()!, sign.Owner.Child("health")!);
        var button = Find("UIMain/UIPlayerBag");
        foreach (var (height, alpha) in ((float, float)[])[(sign.Extent.Y + 20, 1), (20, 0.4f), (400, 1)])
        {
            button.WorldPosition = Ui.ToWorld(Camera.Main!.WorldToScreen(sign.Owner.ToWorld(new(0, height, 0))).AsVector2());
            Wait(0.5);
            Assert.Equal((alpha, alpha == 1), (whole.Alpha, health.Active));
        }
    }

    /// <summary>In interface units, seen from the middle of the hero's face.</summary>
    static Rect AreaOf(HUDHead sign) => AreaOf(sign.Owner.ToWorld(new(0, sign.Extent.Y / 2, 0)), 2 * sign.Extent.X, sign.Extent.Y);

    static Rect AreaOf(MoveTextEffect number) =>
        number.Owner.Below<Label>() is { } label ? AreaOf(label.Owner.WorldPosition, label.Width, label.Size) : default;

    static Rect AreaOf(Vector3 middle, float width, float height)
    {
        var away = UIBind.OnScreen(middle - Hero.Owner.WorldPosition - Space.Up * FaceHeight, Camera.Main!.Owner);
        return new(away.X - width / 2, away.Y - height / 2, width, height);
    }

    static bool IsOver(Rect one, Rect other) => one.Within(other) is { Width: > 2, Height: > 2 };

    static bool IsOnFace(Rect area) => IsOver(area, new(-FaceRadius, -FaceRadius, 2 * FaceRadius, 2 * FaceRadius));
}
