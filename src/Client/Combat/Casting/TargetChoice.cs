namespace Willowgate;

/// <summary>Chooses the target of a cast by hand, and cycles through those nearby.</summary>
public sealed class TargetChoice : SingleInstance<TargetChoice>
{
    /// <summary>World units within which a target is sought and kept.</summary>
    public const float mTourRange = 7;

    MessageCharacterController? _lastPlayer, _lastMonster;

    /// <summary>The monster cycle began without a target: it alternates between the first two until the hero is steered.</summary>
    bool _alternates;

    public TargetChoice() => Listen(() => ref EventDeleManager.instance.controlKeyMoveEvent, _ => _alternates = false);

    static MainCharacterPkPattern Mode => (MainCharacterPkPattern)Helpers.playerData.m_info.m_pkState;

    static MessageCharacterController? Selected
    {
        get => GameGlobalData.instance.seleteCharacter is { } unit && Targets.IsLive(unit) ? unit : null;
        set => GameGlobalData.instance.mSeleteCharacter = value;
    }

    public static MessageCharacterController? SelectedEnemy => Selected is { } unit && IsEnemy(unit) ? unit : null;

    /// <summary>The training dummy never falls, nor does a player while a safe area protects one of the two.</summary>
    internal static bool IsTargetInvulnerable => Selected switch
    {
        MonsterBase monster => monster.IsTrainingDummy,
        PlayerBase player => IsProtected(player),
        _ => false,
    };

    internal static bool IsProtected(PlayerBase player) =>
        Helpers.PlayerInfo.m_bInSafeArea || SafeAreas.Has(MainCharacterController.Round(player.m_info.m_pos));

    public static MessageCharacterController? SelectedTeammate =>
        Selected is PlayerBase player && Relations.instance.Team().Contains(player.m_info.m_ID) ? player : null;

    /// <summary>A living monster, another's pet or companion, or a player whom mode and camp let him fight.</summary>
    public static bool IsEnemy(MessageCharacterController unit) => Targets.IsLive(unit) && unit switch
    {
        NPCBase => false,
        PlayerBase player => Mode != MainCharacterPkPattern.PkPattern_Peace && PlayerManager.IsAttackable(player)
            && PlayerManager.instance.IsCanFightByCamp(player.m_info.m_camp),
        _ => unit is MonsterBase || unit.m_info.masterId != Helpers.PlayerInfo.m_ID,
    };

    /// <summary>The players whom he may fight, the nearest first.</summary>
    public static IReadOnlyList<MessageCharacterController> PlayersInRange =>
        Mode == MainCharacterPkPattern.PkPattern_Peace ? [] : FocusManager.instance.GetPlayerFocusList1(mTourRange);

    /// <summary>Auto-fight keeps its targets, and a route the NPC to whom it leads.</summary>
    internal static void DropFarTarget(MainCharacterController hero)
    {
        if (Selected is { } target and not NPCBase && !AutoRealize.instance.AutoFightState
            && Vector3.Distance(target.Owner.Position, hero.Owner.Position) > mTourRange)
            Selected = null;
    }

    /// <summary>The selected enemy; else it selects the nearest player whom he may fight, or the nearest monster.</summary>
    public MessageCharacterController? SearchEnemy()
    {
        if (SelectedEnemy is { } selected)
            return selected;
        var found = PlayersInRange is [var player, ..]
            ? player
            : MonsterManager.instance.GetNearByRealPos(default, mTourRange, false, isContainsLgs: true);
        if (found is not null)
            Selected = found;
        return found;
    }

    /// <summary>In peace it leads from another target to a player, who may be healed or asked for a gesture.</summary>
    public void ChangePlayer()
    {
        if ((Selected is null ? PlayersInRange : FocusManager.instance.GetPlayerFocusList1(mTourRange)) is not { Count: > 0 } players)
        {
            RangeCircle.Flash(forPlayers: true);
            return;
        }
        Selected = _lastPlayer = Selected is null ? players[0] : After(_lastPlayer, [.. players]);
    }

    /// <summary>The higher ranks come first, and among equals the nearer.</summary>
    public void ChangeMonster()
    {
        List<MessageCharacterController> monsters = [.. FocusManager.instance.GetMonsterFocusList1(mTourRange, isContainsLgs: true)
            .OrderByDescending(monster => MonsterPropertyDefManager.GetDataByID(monster.m_info.m_configID)?.m_monster_type ?? 0)];
        if (monsters.Count == 0)
        {
            RangeCircle.Flash(forPlayers: false);
            return;
        }
        _alternates |= Selected is null;
        bool startsOver = Selected is null || (_alternates && _lastMonster != monsters[0]);
        Selected = _lastMonster = startsOver ? monsters[0] : After(_lastMonster, monsters);
    }

    /// <summary>The first one after the last, or after one that is not in the list.</summary>
    static MessageCharacterController After(MessageCharacterController? last, List<MessageCharacterController> units) =>
        units[((last is null ? -1 : units.IndexOf(last)) + 1) % units.Count];

    /// <summary>Those of the target's kind who stand next to the hero, in front of him.</summary>
    public static List<MessageCharacterController> SkillsToJudge(MainCharacterController hero) => Selected is PlayerBase
        ? FocusManager.instance.GetPlayerFocusList(1, isForward: true)
        : MonsterManager.instance.GetNearAll(hero.Owner, hero.m_info.m_pos, 1);

    /// <summary>The point two units behind the hero, if the target stands right in front of him.</summary>
    public static Vector3? AssassinationOrientation(MainCharacterController hero, Vector3 target)
    {
        var (way, offset) = (hero.Facing, target - hero.Owner.Position);
        float depth = way is { X: 0, Z: 1 } ? 1.5f : 1;
        bool isAhead = (way.X == 0 || offset.X * way.X is > 0 and <= 1)
            && (way.Z == 0 || (offset.Z * way.Z > 0 && offset.Z * way.Z <= depth));
        return isAhead ? hero.Owner.Position - new Vector3(way.X, 0, way.Z) * 2 : null;
    }
}
