namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A tip that floats up and fades.</summary>
    public static readonly UIEvent<string> NewMessage = new(60020);

    /// <summary>Days since the server opened have changed.</summary>
    public static readonly UIEvent UpdateServiceOpenDays = new(32020);

    public static readonly UIEvent MergedServersChanged = new(40101);

    /// <summary>New resources were found: the game asks to be restarted.</summary>
    public static readonly UIEvent ResartApp = new(32016);

    /// <summary>Raised once the run mode has been read at start-up.</summary>
    public static readonly UIEvent RunModeKnown = new(32090);

    /// <summary>The summoned boss is gone.</summary>
    public static readonly UIEvent Summon_Boss_Dead = new(19007);

    public static readonly UIEvent MainPlayerShowCircleShadow = new(60001);
    public static readonly UIEvent MainPlayerHideCircleShadow = new(60002);

    public static readonly UIEvent Switch_other_role_2d_Or_3d = new(25001);
    public static readonly UIEvent Switch_me_2d_Or_3d = new(25002);

    /// <summary>Raised before the 2D/3D display setting of the hero or of other players changes.</summary>
    public static readonly UIEvent Switch_me_2d_Or_3d_other = new(25003);

    // Display setting changes, raised through `EventDeleManager.uiEventEnum`.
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
    /// <summary>A setting of the display has changed: its number in `UIEventEnum`.</summary>
    public Action<int>? uiEventEnum;
}
