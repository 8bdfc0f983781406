namespace Willowgate.Tests.Commerce;

/// What the tests of the shops share.
public abstract class ShopTest : InGame
{
    protected static int Gold => Helpers.playerData.m_gold;

    protected static int Held(int item) => ItemManager.instance.GetPackageIDItemNum(item);

    /// A typed command, and the time for its messages.
    protected void Tell(string command)
    {
        Command(command);
        Wait(0.2);
    }

    protected void NextDay() => Tell($"day {Server.Day + 1}");

    /// The main button of the common dialog.
    protected void Agree(string caption = "确定") => Press($"UICommonHint/{caption}");
}
