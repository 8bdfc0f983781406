namespace Willowgate;

public static partial class UIEventEnum
{
    /// bool: the hero's random walk under fear starts or ends.
    public const int HeroWanders = 10006;

    // For the hero and the selected unit. int health, int max, long id; int mana, int max; int level; int VIP level.
    // `HeroHealth` is raised for every unit: bars check the id.
    public const int HeroHealth = 40001, TargetHealth = 40007;
    public const int HeroMana = 40002, TargetMana = 40008;
    public const int HeroLevel = 40003, TargetLevel = 40009;
    public const int HeroVip = 40004, TargetVip = 40010;

    /// The hero's sex has changed; the hero's model must be reloaded.
    public const int HeroSexChanged = 40005;
    public const int HeroFigureChanged = 60006;

    /// long experience, long gain, int reason
    public const int ExperienceChanged = 50009;

    /// The player's record has been filled anew.
    public const int PlayerDataFilled = 50008;

    /// int
    public const int FightingPower = 60019;

    /// The gold has changed: wing and mount offers must be checked again.
    public const int GoldForWings = 19011, GoldForMounts = 19012;

    /// A gift pack was bought.
    public const int GiftPackBought = 21018;

    /// float buff, long player: whose companion it is; 0 = none any more.
    public const int CompanionChanged = 23002;

    public const int TitleChanged = 18002, GuildOfUnitChanged = 19013, GuildLeft = 12003, BerserkTitle = 21002;

    /// The PK value has changed; int PK mode.
    public const int PkValueChanged = 80009, PkModeChanged = 80008;
}
