using Willowgate.PracticeServer;
using RoleProgress = Willowgate.PracticeServer.Progress;

namespace Willowgate.Tests.Combat;

/// <summary>Auto-fight is left alone while one trouble follows another. He is wounded again and again, drinks or heals himself, and dies once in a while.
/// `./test Hour` runs the whole time, any other run a part of it.</summary>
public sealed class AutoFightHourTests : InGame
{
    const double Frame = 0.1, TroubleSeconds = 15;

    /// <summary>2 s, less what the frames' lengths lose by rounding.</summary>
    const double TipSeconds = 1.99;

    const int SecondsPerWound = 8, RoundsPerDeath = 4;
    const int Wastes = 30001, Common = 30005, Villager = 3001, Mount = 201;
    const long Phantom = 77_001;

    static readonly bool s_isWhole = Environment.GetCommandLineArgs().Contains("Hour");
    static readonly Cell s_pen = new(43, 52);
    static readonly int[] s_potions = [20001, 20002, 20003, 20021, 20022];

    /// <summary>`Second` runs in each of its seconds. While `Holds`, he cannot be expected to act.</summary>
    sealed record Trouble(string Name, Action? Begin = null, Action? Second = null, Action? End = null, bool Holds = false);

    readonly Dictionary<string, double> _tipTimes = [];
    readonly Dictionary<string, int> _peaks = [];
    double _lastGain, _lastAction, _lastOn, _peaksUntil;
    int _kills, _potions, _seconds, _deaths;
    string _now = "";

    static AutoRealize Auto => AutoRealize.instance;

    Trouble[] Troubles =>
    [
        new("a monster and loot behind a fence", Begin: () =>
        {
            var outside = OnServer(_ => MapGrids.FreeCellNear(Wastes, s_pen with { Z = s_pen.Z - 5 }));
            Type($"place {outside.X} {outside.Z}");
            OnServer(session => Server.Shared<Loot>().Drop(Wastes, s_pen, 20001, 1, session.Role));
        }),
        new("a target that keeps teleporting", Begin: () => ShowPhantom(Hero.At), End: HidePhantom, Second: () =>
        {
            var far = MapControl.Instance.GetRangeNum();
            Push(new gs2c_teleport { id = Phantom, pos_x = Ground.Wire(far.X), pos_y = Ground.Wire(far.Z) });
        }),
        new("a selected NPC", End: HidePhantom, Second: () =>
        {
            Push(new gs2c_look_info_npc { id = Phantom, npc_data_id = Villager, x = Ground.Wire(Hero.At.X), y = Ground.Wire(Hero.At.Z) });
            GameGlobalData.instance.mSeleteCharacter = NpcManager.instance.Find(Villager);
        }),
        new("a target on his cell that the server does not know", Begin: () => ShowPhantom(Hero.At), End: HidePhantom),
        new("a player on his cell", End: HidePhantom, Second: () => Push(new gs2c_actor_disapearlist { id_list = { Phantom } }, new gs2c_look_info_player
        {
            id = Phantom, name = "路人", leaguename = "", career = 1, hp = 9, hpmax = 9, x = Ground.Wire(Hero.At.X), y = Ground.Wire(Hero.At.Z),
        })),
        new("no mana", Second: () => Type("mana 0"), End: () => Type("mana 100%")),
        new("a full bag", Begin: () => Array.ForEach(["fillbag", "loot 10212"], Type), End: EmptyEquipmentBag),
        new("nothing near", Begin: () => Type("place 50 14")),
        new("a mount that he may not leave", Holds: true, End: () => Type("clear"), Begin: () =>
        {
            Type($"refuse {nameof(c2gs_npc_operator)}");
            Push(new gs2c_wing_train { type = 2, wing = Mount, value = Mount });
        }),
        new("pushes", Second: () => OnServer(session => Fights.PushRole(session, 0, 0, new(Maths.Random(-1, 2), 1)))),
        new("a stun", Begin: () => Type("condition 27"), End: () => Type("condition"), Holds: true),
        new("fear", Begin: () => Type("condition 17"), End: () => Type("condition"), Holds: true),
        new("a random scroll", Begin: () => SettingData.instance.autoSetSliderVal[3] = 101, End: () => SettingData.instance.autoSetSliderVal[3] = 0),
        new("lag", Begin: () => Type("lag 400"), End: () => Type("lag 0")),
        new("a full window", Begin: () => UIManager.instance.OpenUI<UISocial>(), End: () => UIManager.instance.CloseUI<UISocial>()),
    ];

    [Theory]
    [InlineData(SampleRole.Warrior, 60)]
    [InlineData(SampleRole.Mage, 15)]
    [InlineData(SampleRole.Taoist, 15)]
    public void He_keeps_hunting_through_every_trouble(SampleRole role, int minutes)
    {
        Enter(role);
        Command($"map {Wastes}");
        LocallySaveFile.instance.AutoRandomFly = true;
        Auto.Start();
        var troubles = Troubles;
        // The short run shares the troubles out among the careers.
        int rounds = s_isWhole ? minutes : troubles.Length / 3, first = s_isWhole ? 0 : ((int)role - 1) * rounds;
        Watch(rounds);
        for (int round = 0; round < rounds; round++)
        {
            var trouble = troubles[(first + round) % troubles.Length];
            _now = $"minute {round}, {trouble.Name}";
            Play(s_isWhole ? 60 - TroubleSeconds : TroubleSeconds, null);
            trouble.Begin?.Invoke();
            Play(TroubleSeconds, trouble);
            trouble.End?.Invoke();
            if (round % RoundsPerDeath == 1)
                Type("die");
        }
        Play(TroubleSeconds, null);
        Assert.True(_kills >= rounds * 3, $"{_kills} kills");
        Assert.True(_deaths > 0 && _potions > rounds, $"{_deaths} deaths, {_potions} potions");
        if (role == SampleRole.Taoist)
            Assert.Contains(Sent<c2gs_use_skill>(), static cast => cast.skill_id / 100 is 1301 or 1302);
    }

    void Type(string command) => Assert.True(Server.TryCommand(command, out string error), error);

    void Watch(int rounds)
    {
        _lastGain = _lastAction = _lastOn = Clock.Time;
        _peaksUntil = Clock.Time + rounds * (s_isWhole ? 60 : 2 * TroubleSeconds) / 4;
        CharacterManager.instance.Died += (_, _) => (_lastGain, _kills) = (Clock.Time, _kills + 1);
        UIEventEnum.ItemCountChanged.Subscribe((item, change) =>
        {
            _lastGain = change > 0 ? Clock.Time : _lastGain;
            _potions += change < 0 && s_potions.Contains(item) ? 1 : 0;
        });
        UIEventEnum.SendSkillEnter.Subscribe(() => _lastAction = Clock.Time);
        UIEventEnum.NewMessage.Subscribe(tip =>
        {
            if (!tip.StartsWith("获得", StringComparison.Ordinal) && Clock.Time - _tipTimes.GetValueOrDefault(tip, -9) < TipSeconds)
                Log.Error($"{_now}: \"{tip}\" came twice within 2 s");
            _tipTimes[tip] = Clock.Time;
        });
    }

    void Play(double seconds, Trouble? trouble)
    {
        for (int second = 0; second < seconds; second++)
        {
            if (++_seconds % SecondsPerWound == 0)
                OnServer(static session => Fights.HurtWithoutCaster(session, Effect_Type.Hit, session.Of<RoleProgress>().MaxHealth / 3));
            if (Hero.mDead)
                Rise();
            trouble?.Second?.Invoke();
            for (int frame = 0; frame < Math.Round(1 / Frame); frame++)
            {
                Step(Frame);
                CheckFrame(isHeld: trouble?.Holds == true || Hero.IsHeld);
            }
            CheckLists();
            Assert.False(IsOpen<UICommonHint>() && !Hero.mDead, $"{_now}: a dialog is open");
        }
    }

    /// <summary>By his ring, or as the dialog offers; then he is sent hunting again.</summary>
    void Rise()
    {
        _deaths++;
        for (double end = Clock.Time + 20; Hero.mDead && Clock.Time < end; Wait(0.5, Frame))
            if (Sees("UICommonHint/原地复活"))
                Press("UICommonHint/原地复活");
        Assert.False(Hero.mDead, $"{_now}: he stays dead");
        Auto.Start();
        _lastGain = _lastAction = _lastOn = Clock.Time;
    }

    void CheckFrame(bool isHeld)
    {
        if (isHeld || Hero.Next is not null)
            _lastAction = Clock.Time;
        // An escape scroll pauses it for a second.
        if (Auto.AutoFightState)
            _lastOn = Clock.Time;
        string? fault = Clock.Time - _lastOn > 1.3 ? "auto-fight is off"
            : Clock.Time - _lastAction > 5 ? "neither step nor cast for 5 s"
            : Clock.Time - _lastGain > 60 ? "neither kill nor pick-up for 60 s" : null;
        if (fault is not null)
            Assert.Fail($"{_now}: {fault}; at {Hero.At}, {AutoFight.instance.Current}, {Hero.FsmMachine.m_curState?.Kind}, {HeroCasts.instance.Pending}");
    }

    /// <summary>The lengths of lists are compared with their peaks of the first quarter.</summary>
    void CheckLists()
    {
        // A full bag leaves loot lying.
        const int Slack = 30;
        foreach (var (name, count) in Lists)
            if (Clock.Time < _peaksUntil)
                _peaks[name] = Math.Max(_peaks.GetValueOrDefault(name), count);
            else
                Assert.True(count <= 2 * _peaks[name] + Slack, $"{_now}: {count} {name}, and at most {_peaks[name]} at first");
    }

    static (string Name, int Count)[] Lists =>
    [
        ("casts", SkillUseCheckManager.instance.Count), ("effects", ParticleSystemManager.instance.PlayingCount),
        ("pieces of loot", DropItemManager.instance.Dic.Count), ("timers", TimeTaskManager.instance.Count),
    ];

    void ShowPhantom(Cell cell)
    {
        Push(new gs2c_look_info_monster { id = Phantom, monster_data_id = Common, hp = 9, hpmax = 9, x = Ground.Wire(cell.X), y = Ground.Wire(cell.Z) });
        GameGlobalData.instance.mSeleteCharacter = MonsterManager.instance.Find(Phantom);
    }

    void HidePhantom() => Push(new gs2c_actor_disapearlist { id_list = { Phantom } });

    void EmptyEquipmentBag() => OnServer(session =>
    {
        var bag = session.Of<Bag>();
        foreach (int slot in bag[BagKind.Equipment].Keys.ToArray())
            bag.TakeOut(BagKind.Equipment, slot);
    });
}
