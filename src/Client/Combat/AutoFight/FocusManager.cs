namespace Willowgate;

/// <summary>The players and monsters near the hero, the nearest first. A list is refilled by the next query of its kind.</summary>
public sealed class FocusManager : SingleInstance<FocusManager>
{
    readonly Dictionary<CharacterBase, float> dic = [];

    public List<MessageCharacterController> playerFocusList { get; } = [];
    public List<MessageCharacterController> monsterFocusList { get; } = [];
    public FocusDatas data { get; private set; } = new(0);

    /// <summary>Whether the map's focus button should show.</summary>
    public bool m_btnShow { get; private set; }

    static MainCharacterController? Hero => MainCharacter.instance?.controller;

    public void Check(int map) => data = new(map);

    /// <summary>Attackable players within so many cells: of a warrior, or of the target of another career.</summary>
    public List<MessageCharacterController> GetPlayerFocusList(float range, bool isForward)
    {
        if (Hero is { IsCareerWarrior: true } hero)
            PlayerManager.instance.GetNearList(dic, hero.m_info.m_pos, range, isForward);
        else if (GameGlobalData.instance.seleteCharacter is { } target && Targets.IsLive(target))
            PlayerManager.instance.GetNearGridList(dic, target.m_info.m_pos, range);
        return Sorted(playerFocusList);
    }

    /// <summary>Attackable players within so many world units of the hero.</summary>
    public List<MessageCharacterController> GetPlayerFocusList1(float range)
    {
        if (Hero is { } hero)
            PlayerManager.instance.GetNearList1(dic, hero.Owner.Position, range);
        return Sorted(playerFocusList);
    }

    /// <summary>Monsters within so many cells; the training dummy only if asked for.</summary>
    public List<MessageCharacterController> GetMonsterFocusList(float range, bool isContainsLgs)
    {
        if (Hero is { } hero)
            MonsterManager.instance.GetNearList(dic, hero.m_info.m_pos, range);
        return Sorted(monsterFocusList, isContainsLgs);
    }

    /// <summary>The same within so many world units.</summary>
    public List<MessageCharacterController> GetMonsterFocusList1(float range, bool isContainsLgs)
    {
        if (Hero is { } hero)
            MonsterManager.instance.GetNearList1(dic, hero.Owner.Position, range);
        return Sorted(monsterFocusList, isContainsLgs);
    }

    /// <summary>Moves the candidates into the list. An insertion sort: it is stable and allocates nothing.</summary>
    List<MessageCharacterController> Sorted(List<MessageCharacterController> into, bool withDummy = true)
    {
        into.Clear();
        foreach (var (unit, distance) in dic)
        {
            if (!withDummy && unit is MonsterBase { IsTrainingDummy: true })
                continue;
            int place = into.Count;
            while (place > 0 && dic[into[place - 1]] > distance)
                place--;
            into.Insert(place, (MessageCharacterController)unit);
        }
        dic.Clear();
        return into;
    }

    /// <summary>The id of a monster in sight of that row; 0 = none.</summary>
    public static long FindMonsterID(int row)
    {
        foreach (var monster in MonsterManager.instance.All)
            if (monster.m_info.m_configID == row)
                return monster.m_info.m_ID;
        return 0;
    }

    public void ChangeBtnState()
    {
        var monster = data.focusIds.Select(row => MonsterManager.instance.Find(FindMonsterID(row)))
            .FirstOrDefault(found => found is not null);
        bool isNear = monster is not null && Hero is { } hero
            && Vector3.Distance(monster.Owner.Position, hero.Owner.Position) < data.showArea;
        m_btnShow = data.def is not null && (data.focusIds.Count == 0 || isNear);
    }
}

/// <summary>The monsters that a map wants in focus, and within which distances.</summary>
public sealed class FocusDatas(int map)
{
    const int DefaultArea = 15;

    public int sceneId => map;
    public Change_targetDef? def => Change_targetDefManager.GetDataByID(map);
    public IReadOnlyList<int> focusIds => Cells.Numbers(def?.m_targetid ?? "") is [var ids, ..] ? ids : [];
    public int showArea => focusIds.Count > 0 ? def!.m_target_area : DefaultArea;
    public int focusArea => def?.m_role_area ?? DefaultArea;
}
