namespace Willowgate.Gallery;

/// What stands over heads.
static class SignScenes
{
    /// Title, title of a ranking, office.
    static readonly (int, int, int)[] s_ranks = [(1, 3, 3), (0, 0, 1), (2, 0, 2), (0, 3, 0), (0, 0, 3)];

    [Scene("signs", World = true, Seconds = 1)]
    static void Signs(SceneObject stage)
    {
        UnitScenes.Begin();
        UIBind.Register();
        Define.MapFactorInit(1001);
        Camera.Main!.Size = 3.4f;
        Camera.Main.Mask = ~(1 << 5);
        var eye = new SceneObject("signs", Camera.Main.Owner).Add<Camera>();
        eye.CopyFrom(Camera.Main);
        (eye.Clear, eye.Mask, eye.Order) = (Clear.Depth, 1 << 5, 1);

        var hero = Helpers.playerData.m_info;
        (hero.m_ID, hero.m_leagueName) = (99, "青岚会");
        gs2c_look_info_player[] people =
        [
            new() { name = "陆归云", leaguename = "松风社", hp = 12780, hpmax = 12780, viplevel = 7 },
            new() { name = "[ff0000]Bob[-]", hp = 420, hpmax = 1500 },
            new() { name = "顾清禾", leaguename = "青岚会", hp = 900, hpmax = 1500 },
            new() { name = "恶名在外", hp = 700, hpmax = 700, pk = 350 },
            new() { name = "有些鲁莽", hp = 0, hpmax = 0, pk = 150, viplevel = 12 },
        ];
        for (int i = 0; i < people.Length; i++)
        {
            var one = people[i];
            (one.id, one.x, one.y, one.move_speed, one.level) = (i + 1, Wire(i * 4 - 8), Wire(-3), 400, 45);
            one.leaguename ??= "";
            (one.value_flags, one.coat) = (i % 3 + 1 | i % 2 << 2, 10100 + (i % 3 + 1) * 10 + 1);
            var unit = PlayerManager.instance.Create(one.id, one)!;
            unit.Owner.SetParent(stage);
            (unit.m_info.m_titleID, unit.m_info.m_rankTitleID, unit.m_info.m_jobLev) = s_ranks[i];
            (unit.m_info.isHaveKuangbaoTitle, unit.m_info.isDonated) = (i == 2, i is 0 or 3);
        }
        for (int i = 0; i < 4; i++)
            MonsterManager.instance.Create(50 + i, new() { id = 50 + i, monster_data_id = 2002 + i, x = Wire(i * 4 - 6), y = Wire(4), hp = 60 - i * 15, hpmax = 60, move_speed = 200 })?.Owner.SetParent(stage);
    }

    static int Wire(int cell) => cell * 100000;
}
