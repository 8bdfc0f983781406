namespace Willowgate.Tests.Commerce;

/// <summary>What the tests of the shops share.</summary>
public abstract class ShopTest : InGame
{
    protected static int Gold => Helpers.playerData.m_gold;

    protected static int Held(int item) => ItemManager.instance.GetPackageIDItemNum(item);

    /// <summary>A typed command, and the time for its messages.</summary>
    protected void Tell(string command)
    {
        Command(command);
        Wait(0.2);
    }

    protected void NextDay() => Tell($"day {Server.Day + 1}");

    /// <summary>The main button of the common dialog.</summary>
    protected void Agree(string caption = "确定") => Press($"UICommonHint/{caption}");
}
