namespace Willowgate.Tests.World;

/// <summary>Timed sequences of server messages, and the state and cell in which the unit must end.</summary>
public sealed class RemoteUnitTests : InWorld
{
    const int Id = 77;

    [Theory]
    // A run whose second half comes late, or early.
    [InlineData("player", "0 move 10,10 11,10; 0.9 move 11,10 12,10", "IDLE_STATE 12,10")]
    [InlineData("player", "0 move 10,10 11,10; 0.1 move 11,10 12,11; 0.2 move 12,11 13,11", "IDLE_STATE 13,11")]
    // Struck, pushed or casting in mid-run.
    [InlineData("player", "0 move 10,10 11,10; 0.1 hit; 0.24 move 11,10 12,10", "IDLE_STATE 12,10")]
    [InlineData("monster", "0 move 10,10 11,10; 0.05 hit", "IDLE_STATE 11,10")]
    [InlineData("player", "0 move 10,10 11,10; 0.1 push 8,10", "IDLE_STATE 8,10")]
    [InlineData("player", "0 move 10,10 11,10; 0.1 push 8,10; 0.3 move 8,10 8,11", "IDLE_STATE 8,11")]
    [InlineData("player", "0 move 10,10 11,10; 0.2 cast", "IDLE_STATE 11,10")]
    [InlineData("monster", "0 cast; 0.1 move 10,10 12,10", "IDLE_STATE 12,10")]
    // A stop where it stands, and one two cells away.
    [InlineData("monster", "0 move 10,10 11,10; 0.3 stop 11,10", "IDLE_STATE 11,10")]
    [InlineData("monster", "0 move 10,10 11,10; 0.3 stop 13,10", "IDLE_STATE 13,10")]
    [InlineData("player", "0 move 10,10 11,10; 0.1 teleport 30,40", "IDLE_STATE 30,40")]
    // A teleport overrules a push or a sliding cast that is under way.
    [InlineData("player", "0 push 8,10; 0.1 teleport 30,40", "IDLE_STATE 30,40")]
    [InlineData("player", "0 push 8,10; 0 teleport 30,40", "IDLE_STATE 30,40")]
    [InlineData("player", "0 cast; 0.1 slide 14,10; 0.2 teleport 30,40", "IDLE_STATE 30,40")]
    // A message right after a push does not cancel it.
    [InlineData("player", "0 push 8,10; 0 cast", "IDLE_STATE 8,10")]
    [InlineData("player", "0 push 8,10; 0.017 hit", "IDLE_STATE 8,10")]
    [InlineData("player", "0 push 8,10; 0 hit", "IDLE_STATE 8,10")]
    [InlineData("monster", "0 move 10,10 11,10; 0.3 push 8,10; 0.3 stop 11,10", "IDLE_STATE 8,10")]
    [InlineData("player", "0 push 8,10; 0 die", "DEAD_STATE 8,10")]
    // A gesture waits for the end of the path, unless something newer comes.
    [InlineData("player", "0 move 10,10 11,10; 0.1 bow", "COMMON_STATE 11,10")]
    [InlineData("player", "0 move 10,10 11,10; 0.1 bow; 0.15 teleport 30,40; 1 move 30,40 31,40", "IDLE_STATE 31,40")]
    // Death lasts until the server says otherwise.
    [InlineData("player", "0 move 10,10 11,10; 0.1 die; 0.7 move 11,10 12,10", "DEAD_STATE 11,10")]
    [InlineData("player", "0 die; 1 revive; 1.2 move 10,10 11,10", "IDLE_STATE 11,10")]
    [InlineData("monster", "0 die; 1 revive", "IDLE_STATE 10,10")]
    // His health comes later.
    [InlineData("player", "0 die; 1 revive; 2 hit", "IDLE_STATE 10,10")]
    // The next message comes in the same frame.
    [InlineData("player", "0 die; 3 revive; 3 move 10,10 11,10", "IDLE_STATE 11,10")]
    [InlineData("monster", "0 cast; 0.1 push 8,10; 0.1 move 8,10 10,10", "IDLE_STATE 10,10")]
    public void A_unit_ends_on_the_servers_cell(string kind, string story, string end)
    {
        var unit = Play(kind, story);
        Run(6);

        var info = unit.m_info;
        Assert.Same(unit, CharacterManager.instance.GetCharacter(Id));
        Assert.Equal(end, $"{unit.m_machine.m_curState!.Kind} {info.m_pos.X},{info.m_pos.Z}");
        var place = PlaceOf(unit);
        Assert.Equal((info.m_pos.X, info.m_pos.Z), (MathF.Round(place.X, 4), MathF.Round(place.Y, 4)));
    }

    [Theory]
    [InlineData("player", "0 move 10,10 11,10", Surface.SeeThrough)]
    [InlineData("monster", "0 move 10,10 11,10", Surface.SeeThrough)]
    [InlineData("monster", "0 move 10,10 11,10; 0.5 move 11,10 12,10", Surface.Own)]
    public void A_unit_is_see_through_while_it_stands_on_a_hidden_cell(string kind, string story, Surface surface)
    {
        MapScenes.Begin();
        MapControl.Instance.Use(MapGrid.Of([.. Enumerable.Repeat("...........~..", 12)]));
        var unit = Play(kind, story);
        Run(2);
        Assert.Equal(surface, ((PlayerMeshControl)unit.MeshController!).Surface);
    }

    [Theory]
    // No step is taken on the spot after a cast or a hit at the end of a path.
    [InlineData("player", "0 move 10,10 11,10; 0.3 cast", "Run Cast Stance Stand")]
    [InlineData("player", "0 move 10,10 11,10; 0.3 hit", "Run Flinch Stand")]
    [InlineData("player", "0 kindle", "Stand")]
    // A move or a stop in the same frame cancels neither a cast nor a flinch.
    [InlineData("player", "0 cast; 0 move 10,10 11,10", "Stand Cast Stance Stand")]
    [InlineData("player", "0 hit; 0.1 cast; 0.15 move 10,10 11,10", "Flinch Cast Stance Stand")]
    [InlineData("player", "0 move 10,10 11,10; 0.3 cast; 0.3 stop 11,10", "Run Cast Stance Stand")]
    [InlineData("player", "0 move 10,10 11,10; 0.3 hit; 0.3 stop 11,10", "Run Flinch Stand")]
    [InlineData("player", "0 push 8,10; 0 cast", "Stand Flinch Cast Stance Stand")]
    // A push ends the walk during which the monster would ignore casts.
    [InlineData("monster", "0 cast; 0.1 move 10,10 14,10; 0.2 push 8,10; 1.5 cast", "Stand Cast Stance Stand")]
    public void These_poses_follow_the_last_message(string kind, string story, string expected)
    {
        var unit = Play(kind, story);
        List<PoseKind> poses = [unit.Pose.Kind];
        for (int frame = 0; frame < 300; frame++)
        {
            Run(1 / 60.0);
            if (poses[^1] != unit.Pose.Kind)
                poses.Add(unit.Pose.Kind);
        }
        Assert.Equal(expected, string.Join(' ', poses));
    }

    static MessageCharacterController Play(string kind, string story)
    {
        Tell(kind == "player" ? Player(Id, 10, 10) : Monster(Id, 10, 10));
        Run(0.1);
        double now = 0;
        foreach (string line in story.Split("; "))
        {
            string[] words = line.Split(' ');
            Run(Number(words[0]) - now);
            now = Number(words[0]);
            int[] at = [.. words.Skip(2).SelectMany(cell => cell.Split(',')).Select(int.Parse)];
            if (words[1] == "slide")
                CharacterManager.instance.GetCharacter(Id)!.OnSkillMove(new(at[0], 0, at[1]), 0);
            else
                Tell(Message(kind, words[1], at));
        }
        return Assert.IsAssignableFrom<MessageCharacterController>(CharacterManager.instance.GetCharacter(Id));
    }

    static IMessage Message(string kind, string word, int[] at) => (kind, word) switch
    {
        ("player", "move") => new gs2c_player_move
        {
            player_id = Id, pos_x = Wire(at[0]), pos_y = Wire(at[1]), state = 2, pos_infos = new() { x = Wire(at[2]), y = Wire(at[3]) },
        },
        (_, "move") => new gs2c_monster_move_info { id = Id, pos_x = Wire(at[0]), pos_y = Wire(at[1]), pos_infos = new() { x = Wire(at[2]), y = Wire(at[3]) } },
        (_, "stop") => new gs2c_monster_stop_move { id = Id, pos_x = Wire(at[0]), pos_y = Wire(at[1]) },
        (_, "teleport") => new gs2c_teleport { id = Id, pos_x = Wire(at[0]), pos_y = Wire(at[1]) },
        (_, "push") => new gs2c_skill_push_role_list { affect_roles = { new() { id = Id, target_x = at[0], target_y = at[1] } } },
        (_, "kindle") => new gs2c_use_skill { casterid = Id, skillid = 110301 },
        (_, "bow") => new gs2c_player_action_play { player_id = Id, action_id = 2 },
        (_, "cast") => new gs2c_use_skill { casterid = Id, skillid = 100101 },
        _ => new gs2c_skill_effect
        {
            effectList = { new() { targetid = Id, effects = { new() { effect_type = word switch { "hit" => 3, "die" => 5, _ => 7 } } } } },
        },
    };

    [Fact]
    public void A_move_without_a_destination_is_ignored()
    {
        Tell(Player(Id, 10, 10));
        Tell(Monster(Id + 1, 10, 10));
        Tell(new gs2c_player_move { player_id = Id, pos_x = Wire(10), pos_y = Wire(10), pos_infos = new() });
        Tell(new gs2c_monster_move_info { id = Id + 1, pos_x = Wire(10), pos_y = Wire(10), pos_infos = new() });
        Tell(new gs2c_pet_move_info { id = Id + 1, pos_x = Wire(10), pos_y = Wire(10), pos_infos = new() });
        Run(1);
        Assert.All(CharacterManager.instance.GetMonstaerAll(), unit => Assert.Equal(new(10, 10), PlaceOf(unit)));
    }

    [Fact]
    public void A_monster_that_walks_to_a_far_stop_has_not_arrived()
    {
        var wolf = (MonsterBase)Play("monster", "0 stop 13,10");
        Assert.Equal((false, 13), (wolf.isMoveArrive, wolf.curMoveTargetPos.X));
        Run(2);
        Assert.True(wolf.isMoveArrive);
    }

    [Fact]
    public void The_caster_of_a_ground_skill_turns_to_its_cell()
    {
        const int GroundSkill = 120701;
        var caster = Play("player", "0 teleport 10,10");
        Tell(new gs2c_use_skill { casterid = Id, skillid = GroundSkill, targetid = 14L << 32 | 10 });
        Run(1);
        Assert.Equal(90, caster.Owner.Angles.Y, 0.1);
    }

    [Fact]
    public void Who_is_pushed_by_nobody_in_sight_faces_the_blow()
    {
        var unit = Play("player", "0 push 8,10");
        Run(0.3);
        Assert.Equal(90, unit.Owner.Angles.Y, 0.1);
    }

    [Fact]
    public void A_hit_pauses_a_run()
    {
        Tell(Monster(Id, 10, 10));
        Run(0.1);
        Tell(Message("monster", "move", [10, 10, 30, 10]));
        Run(0.2);
        var unit = MonsterManager.instance.Find(Id)!;
        Tell(Message("monster", "hit", []));
        Run(0.1);
        Assert.True(unit.m_machine.Is(CharacterStateType.HIT_STATE));
        float reels = PlaceOf(unit).X;
        Run(0.1);
        Assert.Equal(reels, PlaceOf(unit).X);
        Run(0.6);
        Assert.True(unit.m_machine.Is(CharacterStateType.MOVE_STATE));
        Assert.True(PlaceOf(unit).X > reels);
    }

    /// <summary>Moves come cell by cell, each a little early or late: the figure neither stops between them nor runs on the spot for long.</summary>
    [Fact]
    public void A_run_of_many_cells_is_one_movement()
    {
        Tell(Player(Id, 10, 10));
        Run(0.1);
        var unit = PlayerManager.instance.Find(Id)!;
        var poses = new List<PoseKind>();
        for (int cell = 10; cell < 20; cell++)
        {
            Tell(Message("player", "move", [cell, 10, cell + 1, 10]));
            for (int frame = 0; frame < (cell % 2 == 0 ? 13 : 16); frame++)
            {
                Run(1 / 60.0);
                if (poses.Count == 0 || poses[^1] != unit.Pose.Kind)
                    poses.Add(unit.Pose.Kind);
            }
        }
        Run(0.5);
        Assert.Equal([PoseKind.Stand, PoseKind.Run], poses);
        Assert.Equal(PoseKind.Stand, unit.Pose.Kind);
    }

    [Fact]
    public void A_corpse_is_removed_after_four_seconds_but_not_a_new_unit_with_its_id()
    {
        Tell(Monster(Id, 10, 10));
        Tell(Message("monster", "die", []));
        Run(1);
        Tell(new gs2c_actor_disapearlist { id_list = { Id } });
        Tell(Monster(Id, 20, 20));
        Run(4);
        Assert.Equal(20, CharacterManager.instance.GetCharacter(Id)!.m_info.m_pos.X);
        Tell(Message("monster", "die", []));
        Run(3.9);
        Assert.NotNull(CharacterManager.instance.GetCharacter(Id));
        Run(0.2);
        Assert.Null(CharacterManager.instance.GetCharacter(Id));
    }

    [Fact]
    public void A_monster_that_appears_dead_has_no_sign_and_is_removed()
    {
        var look = Monster(Id, 10, 10);
        look.charstate = (int)GameDefaultSet.DEAD_STATE;
        Tell(look);
        // Other units load their models first.
        for (int other = 1; other < 30; other++)
            Tell(Monster(Id + other, 12, 10));
        Run(2);
        Assert.True(MonsterManager.instance.Find(Id) is { resObj: not null, mBind: null, Pose.Kind: PoseKind.Fall });
        Run(2.1);
        Assert.Null(MonsterManager.instance.Find(Id));
    }

    [Theory]
    [InlineData("player", 0)]
    [InlineData("monster", 0)]
    [InlineData("player", 30)]      // other units load their models first
    public void Only_who_dies_in_sight_falls(string kind, int others)
    {
        var (player, monster) = (Player(Id, 10, 10), Monster(Id, 10, 10));
        (player.hp, monster.charstate) = (0, (int)GameDefaultSet.DEAD_STATE);
        Tell(kind == "player" ? player : monster);
        for (int other = 1; other <= others; other++)
            Tell(Monster(Id + other, 12, 10));
        var unit = (MessageCharacterController)CharacterManager.instance.GetCharacter(Id)!;
        // How far it has fallen: 1 = it lies.
        double Fall() => unit.MeshController!.Animator is { State: "dead" } figure ? Math.Min(figure.StateTime, 1) : 0;
        void Hide(bool on)
        {
            GameGlobalData.instance.m_isShowPlayerMesh = !on;
            PlayerManager.instance.ShowPlayerTypeChange();
        }
        while (unit.resObj is null)
            Run(1 / 60.0);
        Assert.Equal(1, Fall());
        Hide(true);
        Run(1);
        Hide(false);
        Assert.Equal(1, Fall());
        Run(0.1);
        Assert.Equal(1, Fall());

        Tell(Message(kind, "revive", []));
        Run(0.5);
        Assert.Equal("idle", unit.MeshController!.Animator!.State);
        Tell(Message(kind, "die", []));
        Run(0.2);
        Assert.InRange(Fall(), 0.01, 0.5);
        Run(2);
        Assert.Equal(1, Fall());
    }

    [Fact]
    public void The_companion_of_another_player_is_never_see_through()
    {
        const int Companion = 40021;
        MapScenes.Begin();
        MapControl.Instance.Use(MapGrid.Of([.. Enumerable.Repeat("~~~~~~~~~~~~", 12)]));
        GraceManager.instance.Register();
        var look = Player(Id, 10, 10);
        look.grade.Add(new() { id = (int)GradeEntry.Companion, value = Companion });
        Tell(look);
        Run(0.3);
        Assert.Equal(Surface.Own, ((PlayerMeshControl)GraceManager.instance.All.Single().MeshController!).Surface);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_companion_of_an_invisible_player_does_not_betray_him(bool isNew)
    {
        GraceManager.instance.Register();
        var look = Player(Id, 10, 10);
        look.grade.Add(new() { id = (int)GradeEntry.Companion, value = 40021 });
        Tell(look);
        foreach (bool isInvisible in (bool[])[false, true, false])
        {
            Tell(new gs2c_player_single_property_sync { player_id = Id, type = 9, value = isInvisible ? GameDefaultSet.INVISIBLE_STATE : 0 });
            foreach (int companion in isNew ? (int[])[0, 40021] : [])
                Tell(new gs2c_player_single_property_sync { player_id = Id, type = (int)Property_Type.Companion, value = companion });
            Run(0.3);
            Assert.Equal(!isInvisible, GraceManager.instance.All.Single().resObj!.Active);
        }
    }

    /// <summary>Twenty changes of who is in sight, in an order that a server may choose.</summary>
    [Fact]
    public void The_registries_hold_the_units_in_sight()
    {
        var random = new Random(3);
        var inSight = new HashSet<long>();
        for (int round = 0; round < 20; round++)
        {
            var gone = inSight.Where(_ => random.Next(2) == 0).ToList();
            var leaving = new gs2c_actor_disapearlist();
            leaving.id_list.AddRange(gone);
            Tell(leaving);
            inSight.ExceptWith(gone);
            for (int i = 0; i < 12; i++)
            {
                long id = random.Next(2, 60);
                if (!inSight.Add(id))
                    continue;
                Tell((id % 3) switch
                {
                    0 => Player(id, 5, 5),
                    1 => Monster(id, 6, 6),
                    _ => new gs2c_look_info_npc { id = id, npc_data_id = 3003, x = Wire(7), y = Wire(7) },
                });
            }
            Run(random.Next(4) / 60.0);
            Assert.Equal(inSight.Order(), CharacterManager.instance.GetMonstaerAll().Select(unit => unit.m_info.m_ID).Order());
        }
        CharacterManager.instance.Clear();
        Run(0.1);
        Assert.Empty(CharacterManager.instance.GetMonstaerAll());
        Assert.Equal(0, UnitRoot.instance.Owner.ChildCount);
    }
}
