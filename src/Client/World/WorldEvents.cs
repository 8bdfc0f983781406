namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>bool: the hero's random walk under fear starts or ends.</summary>
    public static readonly UIEvent<bool> HeroWanders = new(10006);

    // For the hero and the selected unit. int health, int max, long id; int mana, int max; int level; int VIP level.
    // `HeroHealth` is raised for every unit: bars check the id.
    public static readonly UIEvent<int, int, long> HeroHealth = new(40001);
    public static readonly UIEvent<int, int, long> TargetHealth = new(40007);
    public static readonly UIEvent<int, int> HeroMana = new(40002);
    public static readonly UIEvent<int, int> TargetMana = new(40008);
    public static readonly UIEvent<int> TargetLevel = new(40009);
    public static readonly UIEvent<int> HeroVip = new(40004);
    public static readonly UIEvent<int> TargetVip = new(40010);

    public static readonly UIEvent HeroSexChanged = new(40005);

    /// <summary>The hero's model must be reloaded.</summary>
    public static readonly UIEvent HeroFigureChanged = new(60006);

    /// <summary>The hero wears another weapon, whose model must be loaded.</summary>
    public static readonly UIEvent HeroWeaponItemChanged = new(60004);

    /// <summary>long experience, long gain, int reason</summary>
    public static readonly UIEvent<long, long, int> ExperienceChanged = new(50009);

    /// <summary>The player's record has been refilled.</summary>
    public static readonly UIEvent PlayerDataFilled = new(50008);

    public static readonly UIEvent<int> FightingPower = new(60019);

    /// <summary>The gold or the material for wings has changed: their offer must be checked again.</summary>
    public static readonly UIEvent GoldForWings = new(19011);

    /// <summary>The gold or the material for mounts has changed: their offer must be checked again.</summary>
    public static readonly UIEvent GoldForMounts = new(19012);

    /// <summary>A gift pack was bought.</summary>
    public static readonly UIEvent GiftPackBought = new(21018);

    /// <summary>float buff, long player: whose companion it is; 0 = none any more.</summary>
    public static readonly UIEvent<float, long> CompanionChanged = new(23002);

    public static readonly UIEvent TitleChanged = new(18002);
    public static readonly UIEvent BerserkTitle = new(21002);

    /// <summary>The hero's PK value has changed.</summary>
    public static readonly UIEvent PkValueChanged = new(80009);

    /// <summary>The hero's new PK mode.</summary>
    public static readonly UIEvent<int> PkModeChanged = new(80008);
}
