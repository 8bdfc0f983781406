namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The server has answered about wings or mounts, whether or not anything has changed.</summary>
    public static readonly UIEvent WingsAnswered = new(190101);
}

/// <summary>Wings or mounts: the two lines of `ChibangDef`.</summary>
public sealed class WingLine
{
    public static readonly WingLine Wings = new()
    {
        Type = (int)Chibang_Type.Wings, Title = "神翼", Noun = "翅膀", FirstRow = 100, LevelTooLowText = 31000306, QuickBuyRow = 49,
        ActivateOperation = NpcOperation.ActivateWings, ShowOperation = NpcOperation.ShowWings,
        Dot = RedDotType.Wing, Reminder = BottomRemindType.Wing, Changed = UIEventEnum.GoldForWings,
    };

    public static readonly WingLine Mounts = new()
    {
        Type = (int)Chibang_Type.Mount, Title = "坐骑", Noun = "坐骑", FirstRow = 1000, LevelTooLowText = 31000307, QuickBuyRow = 48,
        ActivateOperation = NpcOperation.ActivateMount, ShowOperation = NpcOperation.Ride,
        Dot = RedDotType.Mount, Reminder = BottomRemindType.Mount, Changed = UIEventEnum.GoldForMounts,
    };

    public required int Type { get; init; }
    public required string Title { get; init; }
    public required string Noun { get; init; }
    public required int FirstRow { get; init; }
    public required NpcOperation ActivateOperation { get; init; }
    public required NpcOperation ShowOperation { get; init; }
    public required int LevelTooLowText { get; init; }

    /// <summary>Its row of `Map_conditonDef`.</summary>
    public required int QuickBuyRow { get; init; }

    public required RedDotType Dot { get; init; }
    public required BottomRemindType Reminder { get; init; }

    /// <summary>Raised when the owned row has changed, and when its training may have become affordable.</summary>
    public required UIEvent Changed { get; init; }

    static GamePlayerInfo Hero => Helpers.PlayerInfo;

    public bool IsMount => this == Mounts;

    /// <summary>The row up to which the hero has trained.</summary>
    public ChibangDef? Owned => Row(IsMount ? Hero.m_mount : Hero.m_wings);

    /// <summary>The row that the hero is seen with.</summary>
    public ChibangDef? Worn => Row(IsMount ? Hero.m_mountConfigID : Hero.m_wingValue);

    public bool HasLevel => Helpers.level >= (IsMount ? Helpers.globalVariable?.m_zuoqi_open : Helpers.globalVariable?.m_chibang_open);

    public bool CanRise => Owned is { } owned
        ? Row(owned.m_id + 1) is not null && SynthesisDefManager.IsPriceMet(owned.m_cost_item, notify: false)
        : HasLevel && Row(FirstRow) is not null;

    /// <summary>Null also for a row of the other line.</summary>
    public ChibangDef? Row(int id) => ChibangDefManager.GetDataByID(id) is { } row && row.m_type == Type ? row : null;

    public void Open() => UIManager.instance.OpenUI<UIWing>().SetCommand($"{Type}");

    /// <summary>The next mounting asks for what he rode last. Who rode his best grade goes on with the best when that rises.</summary>
    static void RememberMount(int ridden, ChibangDef? bestBefore)
    {
        var helpers = Helpers.instance;
        if (ridden > 0)
            helpers.TempMountId = ridden;
        else if (bestBefore is not null && Mounts.Row(helpers.TempMountId)?.m_grade == bestBefore.m_grade)
            helpers.TempMountId = Hero.m_mount;
    }

    [MessageHandler]
    static void Processergs2c_wing_train(gs2c_wing_train message)
    {
        var line = message.type == Wings.Type ? Wings : message.type == Mounts.Type ? Mounts : null;
        if (line is null)
            return;
        var before = line.Owned;
        var hero = MainCharacter.instance?.controller;
        if (line.IsMount)
        {
            int ridden = message.value > 0 ? message.value : Hero.m_mountConfigID;
            (Hero.m_mount, Hero.m_mountConfigID) = (message.wing, message.value);
            RememberMount(ridden, before);
            hero?.CreateMount();
        }
        else
        {
            (Hero.m_wings, Hero.m_wingValue) = (message.wing, message.value);
            hero?.CreateWing();
        }
        hero?.CheckTransparencyState(again: true);
        if (line.Owned != before)
            UIEventManager.instance.OnEvent(line.Changed);
        UIEventManager.instance.OnEvent(UIEventEnum.WingsAnswered);
    }
}
