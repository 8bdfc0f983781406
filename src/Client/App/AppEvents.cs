namespace Willowgate;

public static partial class UIEventEnum
{
    /// string: a tip that floats up and fades.
    public const int NewMessage = 60020;

    /// Days since the server opened have changed.
    public const int UpdateServiceOpenDays = 32020;

    /// New resources were found: the game asks to be started again.
    public const int ResartApp = 32016;

    /// A boss can no longer be summoned.
    public const int Summon_Boss_Dead = 19007;

    public const int MainPlayerShowCircleShadow = 60001;
    public const int MainPlayerHideCircleShadow = 60002;

    public const int Switch_other_role_2d_Or_3d = 25001;
    public const int Switch_me_2d_Or_3d = 25002;

    /// Before either of them changes.
    public const int Switch_me_2d_Or_3d_other = 25003;

    // Settings of the display, told through `EventDeleManager.uiEventEnum`.
    public const int TitleShow = 21021;
    public const int PlayerNameShow = 21022;
    public const int MonsterNameShow = 21023;
    public const int LevShow = 21024;
    public const int HpShow = 21025;
    public const int MapScale = 21027;
    public const int PLayerShadowShow = 21043;
    public const int ScreenDefinition = 21044;
}

public partial class EventDeleManager
{
    /// A setting of the display has changed: its number in `UIEventEnum`.
    public Action<int>? uiEventEnum;
}
