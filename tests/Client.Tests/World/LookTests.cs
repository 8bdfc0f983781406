using System.Numerics;

namespace Willowgate.Tests.World;

public sealed class WornWeaponLookTests : InGame
{
    [Fact]
    public void A_worn_weapon_begins_to_glow_with_its_eighth_star()
    {
        Enter();
        var weapon = EquipMents.instance.GetEquipMentItem(EquipPart.Weapon)!;
        foreach (var (stars, glows) in ((int, bool)[])[(7, false), (8, true), (7, false)])
        {
            weapon.SetEquipStart(Equip_starDefManager.data.Values.First(row => row.m_type == weapon.StarRow!.m_type && row.m_lever == stars).m_id, 0);
            Wait(0.1);
            Assert.Equal((stars, glows), (weapon.EquipStart, Hero.Owner.Below<Weapon>()!.resObj!.Child("glow")!.Active));
        }
        Enter(PracticeServer.SampleRole.Mage);
        Enter();
        Assert.True(Hero.Owner.Below<Weapon>()!.resObj!.Child("glow")!.Active);

        // A fashion weapon has no stars.
        UICharacter.OpenOwn(CharacterDetailPanelType.fashionPanel);
        Press("UICharacter/tab_2");
        foreach (bool glows in (bool[])[false, true])
        {
            Press("UICharacter/fashion/show");
            Wait(0.2);
            Assert.Equal(glows, Hero.Owner.Below<Weapon>()!.resObj!.Child("glow")!.Active);
        }
    }
}

public sealed class LookTests : InWorld
{
    static (PlayerBase Unit, CharacterMeshController Figure) Dressed(long id = 2)
    {
        LocallySaveFile.instance.GetAcc("looks");
        var unit = PlayerManager.instance.Create(id, Player(id, 10, 10))!;
        Run(0.2);
        return (unit, unit.MeshController!);
    }

    static Material SkinOf(CharacterMeshController figure) => figure.Owner.Child("body")!.Get<MeshRenderer>()!.Shared[0];

    /// <summary>What happens, in order: "faint", "outline", "plain" from outside; a condition begins or ends.</summary>
    [Theory]
    [InlineData("faint +stone", MaterialKind.SeeThrough, true)]
    [InlineData("+stone faint -stone", MaterialKind.SeeThrough, false)]
    [InlineData("faint +stone plain", MaterialKind.Lit, true)]
    [InlineData("outline +stone plain -stone", MaterialKind.Lit, false)]
    [InlineData("+lucency faint plain", MaterialKind.SeeThrough, false)]
    [InlineData("+lucency outline -lucency plain", MaterialKind.Lit, false)]
    public void The_material_combines_surface_and_conditions(string story, MaterialKind kind, bool isStone)
    {
        var (unit, figure) = Dressed();
        figure.SetWing("heron", true);
        var own = SkinOf(figure);
        long bits = 0;
        foreach (string step in story.Split(' '))
        {
            if (step[0] is '+' or '-')
                unit.SwitchState(bits ^= step[1..] == "stone" ? GameDefaultSet.PARALYSIS_STATE : GameDefaultSet.Lucency_STATE);
            else
                figure.SwitchMaterial(step != "plain", again: false, step == "faint" ? 1 : 2);
        }
        Assert.Equal((kind, isStone), (SkinOf(figure).Kind, SkinOf(figure).Texture is null));
        if (kind == MaterialKind.Lit && !isStone)
            Assert.Same(own, SkinOf(figure));
        // Wings that are drawn before a see-through face show on it.
        var wings = figure.Owner.Below<Wing>()!.Owner.Below<MeshRenderer>()!;
        Assert.Equal(kind == MaterialKind.SeeThrough, wings.Own[0].Queue > SkinOf(figure).Queue);
    }

    [Theory]
    [InlineData(7, 9, false, false)]
    [InlineData(8, 9, true, false)]
    [InlineData(7, 10, false, true)]
    public void A_strong_weapon_glows_and_a_precious_one_has_another_material(int strong, int stars, bool glows, bool isPrecious)
    {
        var (_, figure) = Dressed();
        figure.SetWeapon("sabre", 0, 0);
        figure.SetWeapon("sabre", strong, stars);
        var weapon = figure.Owner.Below<Weapon>()!.resObj!;
        Assert.Equal((glows, isPrecious), (weapon.Child("glow")!.Active, weapon.Get<MeshRenderer>()!.Shared[0].Name.EndsWith("01", StringComparison.Ordinal)));

        LocallySaveFile.instance.ShieldingEffect = true;
        Assert.False(weapon.Child("glow")!.Active);
        LocallySaveFile.instance.ShieldingEffect = false;
        Assert.Equal(glows, weapon.Child("glow")!.Active);
    }

    [Fact]
    public void A_precious_weapon_keeps_its_material_through_petrification()
    {
        var (unit, figure) = Dressed();
        figure.SetWeapon("sabre", 0, 10);
        var mesh = figure.Owner.Below<Weapon>()!.resObj!.Get<MeshRenderer>()!;
        var precious = mesh.Shared[0];
        int logged = Lines.Count;
        unit.SwitchState(GameDefaultSet.PARALYSIS_STATE);
        unit.SwitchState(0);
        Assert.Empty(Lines.Skip(logged));
        Assert.Same(precious, mesh.Shared[0]);
    }

    [Fact]
    public void A_player_beyond_the_cap_has_no_shadow_takes_no_taps_and_returns_in_the_current_model()
    {
        UIBind.Register();
        var (unit, _) = Dressed();
        unit.SetShadowShow(flat: true);
        var shadow = unit.Owner.Below<GroundMark>()!;
        Assert.True(shadow.Owner.ActiveInScene);

        unit.ShowMesh(false);
        Assert.Equal((false, false), (shadow.Owner.ActiveInScene, unit.Owner.Get<Capsule>()!.Enabled));
        LocallySaveFile.instance.IsOpenSimplePlayer = true;
        Run(0.1);
        unit.ShowMesh(true);
        Run(0.1);
        Assert.Equal((PlayerManager.GetDefaulModelName(unit.m_info.m_career), true), (unit.m_resourceName, unit.Owner.Get<Capsule>()!.Enabled));
    }

    [Fact]
    public void Under_the_flat_shadow_a_later_mount_casts_no_real_one()
    {
        var (unit, figure) = Dressed();
        unit.SetShadowShow(flat: true);
        unit.ChangeStates((int)Property_Type.Mount, 1000, isHero: false);
        Run(0.1);
        Assert.False(figure.Owner.Below<Mount>()!.Owner.Below<MeshRenderer>()!.CastShadow);
    }

    [Fact]
    public void Without_the_shadows_of_other_players_monsters_keep_theirs()
    {
        Dressed();
        LocallySaveFile.instance.IsCloseOtherPlayerShadow = true;
        var player = PlayerManager.instance.Create(3, Player(3, 12, 10))!;
        Tell(Monster(8, 10, 12));
        Run(0.2);
        Assert.Equal((false, true), (CastsShadow(player), CastsShadow(MonsterManager.instance.All.Single())));

        static bool CastsShadow(CharacterBase unit) => unit.Owner.Below<MeshRenderer>()!.CastShadow;
    }

    [Fact]
    public void The_plain_monster_stands_in_for_a_model_that_does_not_exist()
    {
        Tell(Monster(8, 10, 12));
        var monster = MonsterManager.instance.All.Single();
        var wolf = monster.resObj;
        monster.SetClothes("gray_wolf", null, 0, -1);
        Assert.NotSame(wolf, monster.resObj);
        Assert.Contains("gray_wolf", string.Join(' ', TakeErrors()), StringComparison.Ordinal);
    }

    [Fact]
    public void Parts_hidden_by_the_settings_vanish_at_once_and_are_restored_unchanged()
    {
        var (_, figure) = Dressed();
        figure.SetWing("heron", true);
        var wings = figure.Owner.Below<Wing>()!.resObj!;
        var scale = figure.Owner.Scale;
        var body = figure.Owner.Child("body")!.Get<MeshRenderer>()!;

        (LocallySaveFile.instance.SeeWings, LocallySaveFile.instance.ShieldingPlayer) = (false, true);
        Assert.Equal((false, false), (wings.Active, body.Enabled));
        (LocallySaveFile.instance.SeeWings, LocallySaveFile.instance.ShieldingPlayer) = (true, false);
        Assert.Equal((true, true, scale), (wings.Active, body.Enabled, figure.Owner.Scale));
    }

    [Fact]
    public void Wings_fly_while_their_owner_runs()
    {
        var (_, figure) = Dressed();
        figure.SetWing("heron", true);
        var wings = figure.Owner.Below<Wing>()!.Owner.Below<Animator>()!;
        foreach (var (pose, state) in ((Pose, string)[])[(Pose.Run, "move"), (Pose.Stand, "idle")])
        {
            Poses.Show(figure, pose);
            Run(0.1);
            Assert.Equal(state, wings.State);
        }
    }

    [Fact]
    public void A_cloak_moves_with_the_pose_and_stays_through_a_cast()
    {
        var (unit, figure) = Dressed();
        var cloak = new SceneObject("cloak", figure.Owner);
        ClipPlayer idle = new SceneObject("idle", cloak).Add<ClipPlayer>(), run = new SceneObject("run", cloak).Add<ClipPlayer>();
        run.Time = 1;
        foreach (var pose in (Pose[])[Pose.Run, Pose.Cast(1)])
        {
            unit.Pose = pose;
            Assert.Equal((false, true, 0), (idle.Owner.Active, run.Owner.Active, run.Time));
        }
    }

    [Fact]
    public void An_effect_that_was_on_a_covered_figure_is_seen_the_next_time()
    {
        var (_, figure) = Dressed();
        foreach (bool isCovered in (bool[])[true, false])
        {
            var effect = EffectManager.instance.Play<ParticleSystemBase>("hurt_blood2")!;
            Assert.True(effect.Owner.Below<Particles>()!.Enabled);
            effect.LockMesh(figure.Owner);
            figure.SwitchMaterial(isCovered, again: false, 1);
            effect.Remove();
        }
    }

    [Fact]
    public void A_2D_figure_faces_its_direction_and_is_3D_again_when_the_setting_ends()
    {
        var (unit, _) = Dressed();
        LocallySaveFile.instance.MeOtherRole2D = true;
        Run(0.1);
        var body = unit.Owner.Below<FlatBody>()!;
        var mesh = body.Owner.Get<MeshRenderer>()!;
        Assert.False(mesh.CastShadow);
        HashSet<Mesh?> pictures = [];
        foreach (var way in Direction.All)
        {
            var from = unit.m_info.m_pos;
            unit.Move(from, from + new Vector3(way.X, 0, way.Z) * 3, 0, 0, MoveOrWalkState.Run);
            Run(0.3);
            Assert.Equal(way.Sprite, body.Way);
            pictures.Add(mesh.Mesh);
            Run(0.2);
            pictures.Add(mesh.Mesh);
            Run(1);
        }
        Assert.Equal(16, pictures.Count);

        LocallySaveFile.instance.MeOtherRole2D = false;
        Run(0.1);
        Assert.Equal(("warrior_man_1", null), (unit.m_resourceName, unit.Owner.Below<FlatBody>()));
    }

    /// <summary>Counts what a change of model could leak.</summary>
    readonly record struct ObjectCounts(int Objects, int Models, int Materials, int Textures, int Handlers)
    {
        public static ObjectCounts Now
        {
            get
            {
                List<SceneObject> objects = [];
                SceneObject.FindAll(objects, null, null);
                var meshes = objects.Select(static one => one.Get<MeshRenderer>()).OfType<MeshRenderer>().ToArray();
                Material[] materials = [.. meshes.SelectMany(static mesh => mesh.Shared).Distinct()];
                var events = EventDeleManager.instance;
                return new(objects.Count, meshes.Select(static mesh => mesh.Mesh).Distinct().Count(), materials.Length,
                    materials.Select(static material => material.Texture).Distinct().Count(),
                    UIEventManager.instance.Count + GEM.instance.Count + (events.uiEventEnum?.GetInvocationList().Length ?? 0)
                        + (events.characterControllerEvent?.GetInvocationList().Length ?? 0));
            }
        }
    }

    [Fact]
    public void A_hundred_model_changes_leak_nothing()
    {
        UIBind.Register();
        var (unit, _) = Dressed();
        // Unused templates may be unloaded, which would change the counts.
        Template?[] kept = [Assets.Load<Template>("mage_man_1"), Assets.Load<Template>("warrior_man_1")];
        var skins = new HashSet<Material>();
        ObjectCounts second = default;
        for (int i = 1; i <= 100; i++)
        {
            bool isOdd = i % 2 == 1;
            unit.SetClothes(isOdd ? "mage_man_1" : "warrior_man_1", null, 1, 0);
            var figure = unit.MeshController!;
            figure.SetWeapon(isOdd ? "staff" : "sabre", 8, isOdd ? 0 : 12);
            figure.SetMount(isOdd ? "horse" : "");
            figure.SetWing(isOdd ? "" : "heron", true);
            figure.SwitchMaterial(on: true, again: false, 1);
            skins.Add(SkinOf(figure));
            Run(0.02);
            if (i == 2)
                second = ObjectCounts.Now;
        }
        Assert.Equal((second, 2), (ObjectCounts.Now, skins.Count));
        GC.KeepAlive(kept);
        Assert.True(second is { Models: > 2, Materials: > 2, Textures: > 2, Handlers: > 2 });
    }

    [Fact]
    public void A_figure_in_a_window_wears_its_items()
    {
        var place = new SceneObject("window");
        PlayerModel Make(int sex, int clothes, int weapon, int strong)
        {
            var figure = new SceneObject("figure", place).Add<PlayerModel>();
            figure.SetEquipment(sex, clothes, weapon, strong, 0, 0);
            return figure;
        }
        var (mage, bare, none) = (Make(0, 10121, 10221, 8), Make(1, 0, 0, 0), Make(2, 0, 0, 0));
        Run(0.1);
        Assert.Equal(("mage_woman_1", CONST.ZSINIT_MODEL_MEN, ""), (mage.m_resourceName, bare.m_resourceName, none.m_resourceName));
        var staff = mage.Owner.Below<PlayerWeapon>()!;
        Assert.Equal(("staff", true, LayerDefault.UILayer), (staff.m_resourceName, staff.resObj!.Child("glow")!.Active, staff.resObj.Layer));
        Assert.Equal("uiidle", mage.Owner.Below<Animator>()!.State);

        IMapRules.Current = new PlainMap { Type = Map_Type.AreaFight };
        var masked = Make(0, 10121, 0, 0);
        Run(0.1);
        Assert.Equal(PlayerManager.defalutAreaActicityModleName(0), masked.m_resourceName);
    }

    [Fact]
    public void A_state_that_a_figure_lacks_is_not_awaited()
    {
        var (_, figure) = Dressed();
        List<string> ended = [];
        AnimatorHelper.Play(figure.Owner, "cast1", 0.1f, () => ended.Add("cast1"));
        AnimatorHelper.Play(figure.Owner, "flight", 0.1f, () => ended.Add("flight"));
        Assert.Equal(["flight"], ended);
        Run(2);
        Assert.Equal(["flight", "cast1"], ended);
    }
}
