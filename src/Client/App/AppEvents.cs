namespace Willowgate;

public static partial class UIEventEnum
{
    /// string: a tip that floats up and fades.
    public const int NewMessage = 60020;

    /// Days since the server opened have changed.
    public const int UpdateServiceOpenDays = 32020;

    /// New resources were found: the game asks to be started again.
    public const int ResartApp = 32016;
}
