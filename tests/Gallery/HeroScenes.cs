/*
 * Puts a steerable hero into the town map and sends it to a cell behind the pond. Route enters the
 * map, fills the player record, creates the hero from it, ties the camera to it and only then adds
 * the interface and the first walk order. Later orders come from HeroLeader, which ends in the
 * same AutoRealize.WalkTo.
 */
using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>The hero before the town's pond. A click sets the destination; stick and arrow keys steer too.</summary>
static class HeroScenes
{
    const int Town = 1001;

    [Scene("hero-route", World = true, Seconds = 3)]
    static async void Route(SceneObject _)
    {
        // Both cells have X 27 and lie 18 apart in Z, with the pond between them, so the hero
        // can't simply walk straight.
        Cell start = new(27, 37), behindThePond = new(27, 19);
        var marker = await MapScenes.Enter(start);
        GameGlobalData.instance.mapData.m_mapID = Town;
        // Filled before CreateGameUnit and OnInit, so that whatever they read from it is already
        // there.
        var record = Helpers.playerData.m_info;
        record.m_ID = 1;
        record.m_HP = 100;
        record.m_maxHP = 100;
        record.m_speed = 4;
        record.m_pos = new(start.X, 0, start.Z);
        record.m_objType = OBJECT_TYPE.NTYPE_PLAYER;
        record.m_career = CommonEnum.Career_Type.Warrior;
        record.m_sex = 1;
        record.m_modelName = "warrior_man_1";
        var hero = GameUnitCreater.CreateGameUnit<MainCharacterController>();
        hero.Owner.Add<MainCharacter>();
        hero.OnInit();
        Camera.Main!.Owner.Get<CameraAngleFollowMgr>()!.SetTag(hero.Owner);
        marker.Destroy();
        Assets.Load<Template>("UI/run_Control")?.Clone(UIRootInstrance.instance[UIAnchorEnum.BottomLeft]);
        UIManager.instance.OpenUI<UIMessageNew>();
        hero.Owner.Add<HeroLeader>();
        AutoRealize.instance.WalkTo(new(Town, behindThePond));
    }

    sealed class HeroLeader : Component
    {
        readonly List<Box> _covered = [];

        protected override void OnFrame()
        {
            if (!Input.WentDown(Mouse.Left))
                return;
            _covered.Clear();
            Ui.Hits(Input.Pointer, ~0, _covered);
            // A click on the interface must not also move the hero, so it counts only when no box
            // lies under the pointer and the ray meets the ground.
            if (_covered.Count == 0 && Rays.Ground(Camera.Main!.Ray(Input.Pointer), out var place))
                AutoRealize.instance.WalkTo(new(Town, ClickCheck.CellAt(place)));
        }
    }
}
