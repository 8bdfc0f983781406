/*
 * Lines up players, monsters, characters and a pet so that their overhead signs can be seen side
 * by side. `Signs` prepares the tables and a second camera for layer 5, then creates the units
 * through the game's own managers and moves them below the stage. `Stand` turns a `Person` into a
 * player, and `Wire` converts cells to the units of the creation data. Shortly before the picture,
 * a delayed action strikes the dummy and changes one player's health.
 */
namespace Willowgate.Gallery;

/// <summary>Overhead signs.</summary>
static class SignScenes
{
    sealed record Person(string Name, string Guild = "", int Rank = 0, int Health = 1500)
    {
        public int Vip { get; init; }
        public int Pk { get; init; }
        public int Title { get; init; }
        public int RankTitle { get; init; }
        public int FuncTitle { get; init; }
        public int Job { get; init; }
        public bool Rages { get; init; }
        public bool HasDonated { get; init; }
    }

    /// <summary>
    /// `Foe` is an id, not an index: people are numbered from 1, so 4 is the fourth entry of
    /// `s_people`.
    /// </summary>
    const int Foe = 4, Dummy = 401052, Blow = 35;

    /// <summary>
    /// The order counts, since place + 1 becomes the id, which decides the enemy, the coat and who
    /// loses health.
    /// </summary>
    static readonly Person[] s_people =
    [
        new("陆归云", "松风社", 2) { Vip = 7, Title = 1, RankTitle = 3, Job = 3, HasDonated = true },
        new("[ff0000]Bob[-]", Health: 420) { Job = 1 },
        new("顾清禾", "青岚会", 1, 900) { Title = 2, Job = 2, Rages = true },
        new("恶名在外", "赤沙帮") { Pk = 350, RankTitle = 3, FuncTitle = 1 },
        new("有些鲁莽", Health: 0) { Vip = 12, Pk = 150 },
    ];

    /// <summary>Twelve signs that together show every widget.</summary>
    [Scene("signs", World = true, Seconds = 1.5f)]
    static void Signs(SceneObject stage)
    {
        UnitScenes.Begin();
        UIBind.Register();
        Relations.instance.IsEnemy = player => player == Foe;
        Define.MapFactorInit(1001);
        Camera.Main!.Size = 3.4f;
        Camera.Main.Mask = ~(1 << 5);
        // Draws only layer 5, after the main camera, which leaves that layer out. The copy comes
        // first, as it would otherwise overwrite the settings below.
        var eye = new SceneObject("signs", Camera.Main.Owner).Add<Camera>();
        eye.CopyFrom(Camera.Main);
        (eye.Clear, eye.Mask, eye.Order) = (Clear.Depth, 1 << 5, 1);

        // The hero shares a guild with the third person and is the pet's master, so both relations
        // appear.
        var hero = Helpers.playerData.m_info;
        (hero.m_ID, hero.m_leagueName) = (99, "青岚会");
        for (int i = 0; i < s_people.Length; i++)
            Stand(stage, i + 1, i * 5 - 10, -3, s_people[i]);
        // Health falls from 60 to 45, 30 and 15 of 60, at cells -11, -8, -5 and -2.
        for (int i = 0; i < 4; i++)
            MonsterManager.instance.Create(50 + i, new()
            {
                id = 50 + i, monster_data_id = 2003 + i, x = Wire(i * 3 - 11),
                y = Wire(4), hp = 60 - i * 15, hpmax = 60, move_speed = 200
            })?.Owner.SetParent(stage);
        NpcManager.instance.Create(60, new() { id = 60, npc_data_id = 3001, x = Wire(1), y = Wire(4) })?.Owner.SetParent(stage);
        NpcManager.instance.Create(63, new() { id = 63, npc_data_id = 3002, x = Wire(7), y = Wire(7) })?.Owner.SetParent(stage);
        var dummy = MonsterManager.instance.Create(61, new() { id = 61, monster_data_id = Dummy, x = Wire(4), y = Wire(4), hp = 1000, hpmax = 1000 })!;
        dummy.Owner.SetParent(stage);
        // Created as a player first; its record is then turned into that of a pet.
        var pet = Stand(stage, 62, 11, 4, new("小满", Health: 300));
        (pet.m_info.m_objType, pet.m_info.petOwnerName, pet.m_info.masterId) = (OBJECT_TYPE.NTYPE_PET, "顾清禾的伙伴", hero.m_ID);
        // At 1.3 of 1.5 seconds, about twelve frames before the picture, so the effects of the
        // blow are still fresh.
        stage.GetOrAdd<Delay>().Do(1.3f, () =>
        {
            dummy.OnShowDamage(Blow, false);
            PlayerManager.instance.Find(1)?.ChangeStates((int)Property_Type.Hp, 400, false);
        });
    }

    /// <summary>
    /// Looks vary with the id. For id 1 the flags are 2 | 4 = 6 and the coat is 10100 + 20 + 1 =
    /// 10121. The low part stays within 1 to 3, so it never runs into the bit worth 4.
    /// </summary>
    static PlayerBase Stand(SceneObject stage, long id, int x, int z, Person one)
    {
        var unit = PlayerManager.instance.Create(id, new()
        {
            id = id, name = one.Name, leaguename = one.Guild, leaguerole = one.Rank, hp = one.Health, hpmax = 1500,
            viplevel = one.Vip, pk = one.Pk, x = Wire(x), y = Wire(z), move_speed = 400,
            level = 45, value_flags = (int)id % 3 + 1 | (int)id % 2 << 2, coat = 10100 + ((int)id % 3 + 1) * 10 + 1, titleid = one.Title,
        })!;
        unit.Owner.SetParent(stage);
        // These values aren't part of the creation data, so they are written to the record
        // afterwards.
        var record = unit.m_info;
        record.m_rankTitleID = one.RankTitle;
        record.m_funcTitleID = one.FuncTitle;
        record.m_jobLev = one.Job;
        record.isHaveKuangbaoTitle = one.Rages;
        record.isDonated = one.HasDonated;
        return unit;
    }

    static int Wire(int cell) => cell * 100000;
}
