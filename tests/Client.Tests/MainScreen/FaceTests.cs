using Willowgate.Tests.Combat;

namespace Willowgate.Tests.MainScreen;

/// Signs, numbers and plates over the ground leave people and controls in sight.
public sealed class FaceTests : InFight
{
    const double FrameSeconds = 1 / 30.0, FightSeconds = 60, SpawnSeconds = 8;

    /// World units over the ground, and interface units from its middle.
    const float FaceHeight = 1.06f, FaceRadius = 27;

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
                if (number.Owner.Below<Panel>()!.Alpha > 0 && number.Owner.Below<Label>() is { } label)
                    Assert.False(IsOnFace(label.Owner.WorldPosition, new(label.Width / 2f, label.Size / 2f)), $"{number.Number} at {Clock.Time}");
            if (GameGlobalData.instance.seleteCharacter is not { } target || target.Owner.Below<HUDHead>() is not { Owner.ActiveInScene: true } sign)
                continue;
            var half = sign.Extent with { Y = sign.Extent.Y / 2 };
            Assert.False(IsOnFace(sign.Owner.ToWorld(new(0, half.Y, 0)), half), $"The sign of {target.m_info.m_name} at {Clock.Time}");
            var way = target.Owner.WorldPosition - Hero.Owner.WorldPosition;
            sides.Add(Math.Abs(way.X) > Math.Abs(way.Z) ? (way.X > 0 ? "right" : "left") : way.Z > 0 ? "above" : "below");
        }
        Assert.Equal(["above", "below", "left", "right"], sides.Order());
        Assert.NotEmpty(Numbers);
    }

    /// The dummy stands just below him.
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

    /// With all buttons that a grown role has.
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

    /// A companion stands in front of an owner who looks away.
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

    static bool IsOnFace(Vector3 middle, Vector2 half)
    {
        var away = UIBind.OnScreen(middle - Hero.Owner.WorldPosition - Space.Up * FaceHeight, Camera.Main!.Owner);
        return Vector2.Abs(away) - half - new Vector2(FaceRadius) is { X: < 0, Y: < 0 };
    }
}
