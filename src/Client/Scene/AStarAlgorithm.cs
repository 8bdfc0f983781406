namespace Willowgate;

/// The hero's way over the present map.
public sealed class AStarAlgorithm : Component
{
    const string NoWay = "地图错误 怪物出现在可走位置 周围不可寻路的位置";

    /// A target that is farther away than this was being walked to.
    const float AtHand = 2;

    static AStarAlgorithm? s_instance;

    public static AStarAlgorithm _instance => s_instance.Live() ?? new SceneObject(nameof(AStarAlgorithm)).Add<AStarAlgorithm>();

    protected override void OnCreated() => s_instance = this;

    /// The way, goal first, start last. When there is none the player is told, and the selected target is let go.
    public bool FindPath2(Cell from, Cell to, List<Cell> route)
    {
        route.Clear();
        if (MapControl.Instance.Finder is not { } finder || from == to)
            return false;
        if (finder.Find(from, to, route))
            return true;
        if (finder.Grid.Has(from.X, from.Z) && finder.Grid.Has(to.X, to.Z))
            GiveUp();
        return false;
    }

    static void GiveUp()
    {
        if (GameGlobalData.instance.seleteCharacter is { } target)
        {
            if (IHeroUnit.Current.Unit is { } hero && Distance(hero.Owner.Position, target.Owner.Position) > AtHand)
                IHeroUnit.Current.Stop();
            MonsterManager.instance.CantFindPathMonsterList.Add(target.m_info.m_ID);
            GameGlobalData.instance.mSeleteCharacter = null;
        }
        UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, NoWay);
    }

    static float Distance(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Z), new(b.X, b.Z));
}
