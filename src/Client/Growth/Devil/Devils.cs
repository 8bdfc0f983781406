using Record = Willowgate.Protocol.gs2c_get_smalldevil_data;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A devil record has come.</summary>
    public static readonly UIEvent DevilsChanged = new(210103);
}

public partial class EventDeleManager
{
    /// <summary>The record of the five devils.</summary>
    public Action<Record>? smallDevil_data;

    /// <summary>The record of the devils' insurance.</summary>
    public Action<gs2c_get_bigdevil_data>? bigDevil_data;
}

/// <summary>One of the five devils. `Code` names it in a request.</summary>
public sealed record Devil(string Name, int Code, string Effect, int PercentPerLevel, Func<Record, int> Level, Func<Record, int> Progress)
{
    public const int TopLevel = 10, FullProgress = 10000;

    /// <summary>In the order of the training window.</summary>
    public static readonly Devil[] All =
    [
        new("嗜血", 1, "吸血效果", 1, static record => record.xixueLev, static record => record.xixuelevcost),
        new("穿杨", 5, "无视双防", 2, static record => record.fyhsLev, static record => record.fyhslevcost),
        new("怒斩", 3, "伤害加成", 1, static record => record.attLev, static record => record.attlevcost),
        new("激斗", 2, "暴击倍率", 2, static record => record.baolvLev, static record => record.baolvlevcost),
        new("强身", 4, "体力加成", 2, static record => record.adHpLev, static record => record.adhplevcost),
    ];

    /// <summary>In the order of the role window's page, which is also that of another player's levels.</summary>
    public static readonly Devil[] OnRolePage = [All[0], All[1], All[3], All[4], All[2]];

    /// <summary>The chance of the next attempt in percent.</summary>
    public static decimal Chance(int progress) => progress >= FullProgress ? 100 : 5 + progress / 100 / 10m;
}

/// <summary>The role's devil record.</summary>
public sealed class Devils : RoleStore<Devils>
{
    /// <summary>Null until the server has sent it.</summary>
    public Record? Record { get; private set; }

    /// <summary>What one attempt costs.</summary>
    public static string Cost => Helpers.globalVariable?.m_ghost ?? "";

    /// <summary>Entries of level, lower and upper attack bonus, for level 1 and up.</summary>
    public static int[][] Milestones => Cells.Numbers(Helpers.globalVariable?.m_shenmo ?? "", least: 3);

    /// <summary>The attack that the lowest and the highest level give.</summary>
    public static int ExtraAttack(int lowest, int highest) =>
        (Milestones.ElementAtOrDefault(lowest - 1)?[1] ?? 0) + (Milestones.ElementAtOrDefault(highest - 1)?[2] ?? 0);

    public void Ask() => QieGe.SendNpcOptMsg(NpcOperation.AskDevils, "");

    [MessageHandler]
    static void Processergs2c_get_smalldevil_data(Record message)
    {
        instance.Record = message;
        UIEventManager.instance.OnEvent(UIEventEnum.DevilsChanged);
        EventDeleManager.instance.smallDevil_data?.Invoke(message);
    }

    [MessageHandler]
    static void Processergs2c_get_bigdevil_data(gs2c_get_bigdevil_data message) => EventDeleManager.instance.bigDevil_data?.Invoke(message);
}

/// <summary>The devil page of the role window.</summary>
public sealed class CharacterShenmoPanel : GrowthPage
{
    /// <summary>Another player's page has nothing below the devils, so they stand in the window's middle.</summary>
    const float AloneY = -136;

    [Field] List<Label> attrLev = [];
    [Field] Label lev = null!;
    [Field] SceneObject selfObj = null!, othersWell = null!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.DevilsChanged, Redraw);
        if (IsOwn)
            this.AskWhileShown(Devils.instance.Ask);
        base.OnEnabled();
    }

    protected override void Draw()
    {
        int[] levels = [.. Devil.OnRolePage.Select((devil, i) => LookedAtPlayer.Record is { } other
            ? other.shen_mo.ElementAtOrDefault(i)
            : devil.Level(Devils.instance.Record ?? new()))];
        for (int i = 0; i < levels.Length; i++)
            attrLev[i].Text = $"Lv:{levels[i]}";
        lev.Text = $"{levels.Sum(static level => (long)level)}";
        (selfObj.Active, othersWell.Active) = (IsOwn, !IsOwn);
        Owner.Position = new(0, IsOwn ? 0 : AloneY, 0);
    }

    void ClickGo() => UIManager.instance.OpenFromHere(nameof(UINewDevil));
}
