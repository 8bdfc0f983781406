namespace Willowgate;

/// <summary>Finds the hero's path on the current map.</summary>
public sealed class AStarAlgorithm : Component
{
    const string NoPathText = "地图错误 怪物出现在可走位置 周围不可寻路的位置";

    /// <summary>The hero is stopped only when the unreachable target is farther away than this.</summary>
    const float NearDistance = 2;

    static AStarAlgorithm? s_instance;

    public static AStarAlgorithm _instance => s_instance.Live() ?? new SceneObject(nameof(AStarAlgorithm)).Add<AStarAlgorithm>();

    protected override void OnCreated() => s_instance = this;

    /// <summary>The path, goal first, start last. Without one the player gets a tip and the target is deselected.</summary>
    public bool FindPath2(Cell from, Cell to, List<Cell> route)
    {
        route.Clear();
        if (MapControl.Instance.Finder is not { } finder || from == to)
            return false;
        if (finder.Find(from, to, route))
            return true;
        if (finder.Grid.Has(from.X, from.Z) && finder.Grid.Has(to.X, to.Z))
            OnNoPath();
        return false;
    }

    static void OnNoPath()
    {
        if (GameGlobalData.instance.seleteCharacter is { } target)
        {
            if (IHeroUnit.Current.Unit is { } hero && Distance(hero.Owner.Position, target.Owner.Position) > NearDistance)
                IHeroUnit.Current.Stop();
            MonsterManager.instance.CantFindPathMonsterList.Add(target.m_info.m_ID);
            GameGlobalData.instance.mSeleteCharacter = null;
        }
        UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, NoPathText);
    }

    static float Distance(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Z), new(b.X, b.Z));
}
