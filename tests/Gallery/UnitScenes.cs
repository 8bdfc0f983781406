using System.Numerics;
using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>Players, monsters and NPCs as the server's messages make them.</summary>
static class UnitScenes
{
    static readonly (string Name, Pose Pose)[] s_poses =
    [
        ("stand", Pose.Stand), ("walk", Pose.Walk), ("run", Pose.Run), ("stance", Pose.Stance), ("cast 1", Pose.Cast(1)), ("cast 2", Pose.Cast(2)),
        ("cast 3", Pose.Cast(3)), ("cast 4", Pose.Cast(4)), ("flinch", Pose.Flinch), ("fall", Pose.Fall), ("grow", Pose.Grow), ("mounting", Pose.Mounting),
        ("gesture 1", Pose.Gesture(1)), ("gesture 2", Pose.Gesture(2)), ("gesture 3", Pose.Gesture(3)), ("gesture 4", Pose.Gesture(4)),
        ("gesture 5", Pose.Gesture(5)), ("gesture 6", Pose.Gesture(6)),
        ("embrace 1", Pose.Embrace(1)), ("embrace 2", Pose.Embrace(2)), ("embrace 3", Pose.Embrace(3)), ("window", Pose.Window),
    ];

    static readonly (string Name, Pose Pose)[] s_mounted = [("stand", Pose.Stand), ("walk", Pose.Walk), ("run", Pose.Run),
        ("stance", Pose.Stance), ("cast", Pose.Cast(1))];

    /// <summary>Every pose on foot, and below them those of a rider.</summary>
    [Scene("unit-poses", World = true, Seconds = 0.5f)]
    static void AllPoses(SceneObject stage) => ShowPoses(stage, static (_, _) => { });

    /// <summary>`then` gets each unit that has taken its pose, with its caption.</summary>
    internal static void ShowPoses(SceneObject stage, Action<PlayerBase, Label> then)
    {
        Begin();
        for (int i = 0; i < s_poses.Length + s_mounted.Length; i++)
        {
            bool rides = i >= s_poses.Length;
            var (name, pose) = rides ? s_mounted[i - s_poses.Length] : s_poses[i];
            int x = rides ? (i - s_poses.Length) * 5 - 10 : i % 11 * 2 - 10, z = rides ? 10 : i / 11 * 7 - 4;
            var unit = Player(stage, i + 1, x, z, i % 3 + 1, i % 2, mount: rides ? 1000 : 0);
            unit.Enabled = false;
            var words = Put.Name(stage, name, x, z);
            stage.GetOrAdd<Delay>().Do(0.2f, () =>
            {
                unit.Pose = pose;
                then(unit, words);
            });
        }
    }

    static readonly (string Name, Pose Pose, long Bits)[] s_flat =
    [
        ("cast", Pose.Cast(1), 0), ("flinch", Pose.Flinch, 0), ("fall", Pose.Fall, 0), ("dance", Pose.Gesture(3), 0),
        ("石化", Pose.Stand, GameDefaultSet.PARALYSIS_STATE),
        ("绿毒", Pose.Stand, GameDefaultSet.greenPosion), ("冰冻", Pose.Stand, GameDefaultSet.frozon), ("透明", Pose.Stand, GameDefaultSet.Lucency_STATE),
    ];

    /// <summary>Others as flat figures. They run in the eight directions, each below a solid figure that looks the same way;
    /// below them poses and conditions.</summary>
    [Scene("unit-flat", World = true, Seconds = 1.2f)]
    static void Flat(SceneObject stage)
    {
        Begin();
        LocallySaveFile.instance.MeOtherRole2D = true;
        void Show(MessageCharacterController unit, Direction way, Pose pose, long bits = 0)
        {
            (unit.Enabled, unit.Owner.Angles) = (false, new(0, way.Yaw, 0));
            stage.GetOrAdd<Delay>().Do(0.4f, () =>
            {
                unit.Pose = pose;
                unit.SwitchState(bits);
            });
        }
        for (int i = 0; i < s_flat.Length; i++)
        {
            int x = i * 3 - 11;
            var way = Direction.All[i];
            Show(Monster(stage, i + 1, x, -5, 2004), way, Pose.Run);
            Show(Player(stage, i + 11, x, -1, 1, 1), way, Pose.Run);
            Show(Player(stage, i + 21, x, 3, 2, 0), way, Pose.Walk);
            Show(Player(stage, i + 31, x, 7, i % 3 + 1, i % 2), Direction.Of(EightDirection.RightDown), s_flat[i].Pose, s_flat[i].Bits);
            Put.Name(stage, s_flat[i].Name, x, 7 + BelowFeet);
        }
    }

    /// <summary>Cells by which a name lies lower than over a head.</summary>
    const float BelowFeet = 4.5f;

    static readonly (string Name, long Bits)[] s_conditions =
    [
        ("石化", GameDefaultSet.PARALYSIS_STATE), ("护盾", GameDefaultSet.SHIELD_STATE), ("绿毒", GameDefaultSet.greenPosion), ("红毒", GameDefaultSet.redPosion),
        ("中毒", GameDefaultSet.posion), ("冰冻", GameDefaultSet.frozon), ("眩晕", GameDefaultSet.dizziness), ("减速", GameDefaultSet.slowDown),
        ("缴械", GameDefaultSet.disarm), ("重伤", GameDefaultSet.seriouslyInjured), ("燃烧", GameDefaultSet.fireBorn), ("沉默", GameDefaultSet.SILENCE),
        ("恐惧", GameDefaultSet.fear), ("禁疗", GameDefaultSet.treatment), ("嘲讽", GameDefaultSet.sarcasm), ("狂暴", GameDefaultSet.SKILL_CRAZY),
        ("定身", GameDefaultSet.IMMOBILIZED), ("透明", GameDefaultSet.Lucency_STATE),
    ];

    /// <summary>The lines that float up when the player's attributes, money and experience change.</summary>
    [Scene("hero-tips", Seconds = 0.8f)]
    static void Tips(SceneObject stage)
    {
        Begin();
        UIManager.instance.OpenUI<UIMessageNew>();
        UIManager.instance.OpenUI<UIMessage>();
        // What the main screen lists at its side, in the same place.
        var side = new SceneObject("side", stage) { Position = new(-392, -218, 0) };
        var line = new SceneObject("line", side) { Active = false }.Add<NewsTipsItem>();
        line.m_newsTips = Make.Text(line.Owner, "", 0, 0, 24, Pivot.Centre, Make.Cream);
        var column = side.Add<NewsTips>();
        (column.m_tips, column.m_scaleSize) = ([line], 1);

        var player = GameGlobalData.instance.playerData;
        var later = stage.GetOrAdd<Delay>();
        later.Do(0.05f, () => Gain(player));
        later.Do(0.3f, () => player.MoneyChange(new() { money_type = 1, money_value = 120 }));
        later.Do(0.55f, () => IdleExperience.Gain(player, 20));
    }

    static void Gain(PlayerData player)
    {
        foreach (var (id, value) in (ReadOnlySpan<(int, int)>)[(2, 180), (6, 100), (7, 200), (32, 5000)])
            player.baseAttr[id] = value;
        var change = new gs2c_player_fight_property { fight = 320 };
        change.element_properity.AddRange([new() { id = 2, value = 192 }, new() { id = 6, value = 120 },
            new() { id = 7, value = 190 }, new() { id = 98, value = 250 }]);
        player.FightPropertyChange(change);
        player.MoneyChange(new() { money_type = 1, money_value = 300 });
        player.MoneyChange(new() { money_type = 5, money_value = 150, change_reason = 1001 });
    }

    /// <summary>One figure for each condition that shows.</summary>
    [Scene("unit-conditions", World = true, Seconds = 1.5f)]
    static void Conditions(SceneObject stage)
    {
        Begin();
        for (int i = 0; i < s_conditions.Length; i++)
        {
            int x = i % 6 * 4 - 10, z = i / 6 * 6 - 5;
            var unit = Player(stage, i + 1, x, z, i % 3 + 1, i % 2);
            long bits = s_conditions[i].Bits;
            stage.GetOrAdd<Delay>().Do(0.2f, () => unit.SwitchState(bits));
            Put.Name(stage, s_conditions[i].Name, x, z + BelowFeet);
        }
    }

    /// <summary>Missiles are caught half-way, caster effects right after their start. Career 0 is a monster.</summary>
    static readonly (string Name, int Skill, int Career, float At)[] s_casts =
        [("火球", 120201, 2, 0.43f), ("灵符", 130301, 3, 0.43f), ("回风斩", 110201, 1, 0.68f), ("掷骨", 900103, 0, 0.43f), ("震吼", 900104, 0, 0.2f)];

    /// <summary>Cast effects in flight; and three shields: idle, hit and bursting.</summary>
    [Scene("unit-casts", World = true, Seconds = 0.9f)]
    static void Casts(SceneObject stage)
    {
        Begin();
        var later = stage.GetOrAdd<Delay>();
        for (int i = 0; i < s_casts.Length; i++)
        {
            var (name, skill, career, at) = s_casts[i];
            int x = i % 2 * 12 - 10, z = i / 2 * 5 - 5, id = i + 1;
            MessageCharacterController caster = career > 0 ? Player(stage, id, x, z, career, i % 2) : Monster(stage, id, x, z, skill == 900103 ? 2005 : 2006);
            Player(stage, id + 20, x + 7, z, 1, 1);
            later.Do(at, () => caster.Skill(new() { casterid = id, skillid = skill, targetid = id + 20 }));
            Put.Name(stage, name, x, z + BelowFeet);
        }
        for (int i = 0; i < 3; i++)
        {
            var mage = Player(stage, 50 + i, i * 3 + 2, 5, 2, i % 2);
            later.Do(0.1f, () => mage.SwitchState(GameDefaultSet.SHIELD_STATE));
            if (i > 0)
                later.Do(0.7f, i == 1 ? mage.HitMagicShield : () => mage.SwitchState(0));
        }
    }

    /// <summary>Every gesture, started by the server's message.</summary>
    [Scene("unit-gestures", World = true, Seconds = 1.7f)]
    static void Gestures(SceneObject stage)
    {
        Begin();
        foreach (var row in RoleActionDefManager.data.Values)
        {
            int id = row.m_id * 10, x = row.m_id * 4 - 14;
            var unit = Player(stage, id, x, 1, row.m_id % 3 + 1, 1);
            if (row.m_state != 1)
            {
                unit.UpdateRotate(default, Vector3.UnitX);
                Player(stage, id + 1, x + 2, 1, (row.m_id + 1) % 3 + 1, 0);
            }
            stage.GetOrAdd<Delay>().Do(0.2f, () => EventDeleManager.instance.gs2CPlayerActionPlayEvent?.Invoke(
                new() { player_id = id, other_role_id = row.m_state == 1 ? 0 : id + 1, action_id = row.m_id }));
            Put.Name(stage, row.m_name, x, 1 + BelowFeet);
        }
    }

    internal static MonsterBase Monster(SceneObject stage, long id, int x, int z, int row)
    {
        var unit = MonsterManager.instance.Create(id,
            new() { id = id, monster_data_id = row, x = x * 100000, y = z * 100000, hp = 100, hpmax = 100, move_speed = 200 })!;
        unit.Owner.SetParent(stage);
        return unit;
    }

    static readonly (string Name, int Most, bool Simple, bool WithoutWings)[] s_displays =
    [
        ("两人：队友在远处，另一人最近", 2, false, false), ("三十人", 30, false, false), ("三十人，简易模型", 30, true, false), ("三十人，隐藏翅膀", 30, false, true),
    ];

    /// <summary>The display settings applied to forty players around the hero. The setting changes every three seconds.</summary>
    [Scene("crowd", World = true, Seconds = 1)]
    static void Crowd(SceneObject stage)
    {
        Begin(2);
        Relations.instance.Team = () => [40];
        for (int i = 0; i < 40; i++)
            Player(stage, i + 1, i % 10 * 27 / 10 - 12, i / 10 * 4 - 6, i % 3 + 1, i % 2, wing: 101 + i % 2 * 20);
        var sign = Put.Sign(stage, 0, 11, 0);
        var text = Make.Text(sign, "", 0, 0, 22, Pivot.Centre, Make.Cream);
        int shown = 0;
        void Next()
        {
            var (name, most, simple, withoutWings) = s_displays[shown++ % s_displays.Length];
            text.Text = name;
            var save = LocallySaveFile.instance;
            (save.ScreenNumLevel, save.IsOpenSimplePlayer, save.IsHidePlayerWing) = (most, simple, withoutWings);
        }
        Next();
        PlayerManager.instance.ShowPlayerTypeChange();
        stage.GetOrAdd<Delay>().Again(3, Next);
    }

    internal static void Begin(int most = 100)
    {
        CharacterManager.instance.Clear();
        var save = LocallySaveFile.instance;
        save.GetAcc("gallery");
        save.ScreenNumLevel = most;
        save.IsOpenSimplePlayer = false;
        save.IsHidePlayerWing = false;
        save.MeOtherRole2D = false;
        Relations.instance.Destroy();
        IHeadDisplay.Make = static _ => new NoHeadDisplay();
    }

    internal static PlayerBase Player(SceneObject stage, long id, int x, int z, int career, int sex, int mount = 0, int wing = 0)
    {
        var unit = PlayerManager.instance.Create(id, new()
        {
            id = id, name = $"行者{id}", leaguename = "", x = x * 100000, y = z * 100000, hp = 100, hpmax = 100,
            move_speed = 400, value_flags = career | sex << 2,
            coat = 10100 + career * 10 + 1, weapon = 10200 + career * 10 + 1, mount = mount, wing = wing,
        })!;
        unit.Owner.SetParent(stage);
        return unit;
    }
}

/// <summary>Runs an action later, when the models have loaded.</summary>
public sealed class Delay : Component
{
    public void Do(float seconds, Action action) => After(seconds, action);
    public void Again(float seconds, Action action) => Every(seconds, seconds, action);
}
