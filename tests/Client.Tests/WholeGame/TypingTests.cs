using Willowgate.PracticeServer;

namespace Willowgate.Tests.WholeGame;

public sealed class TypingTests : InGame
{
    const string Name = "白芷";

    /// <summary>The last press opens it; without one the window itself asks.</summary>
    [Theory]
    [InlineData(SampleRole.New, "UIMain", "Mission_Party/teamTog > UIMain/查找玩家", "UIMain/inputName")]
    [InlineData(SampleRole.New, "UIFriend", "m_addFriend", "UIFriend/addDialog/m_input")]
    [InlineData(SampleRole.New, "UISocial", "tabs/friend > UISocial/m_addFriend", "UISocial/addDialog/m_input")]
    [InlineData(SampleRole.New, "UISocialSystem", "contacts > personCheck/togs/search", "personCheck/inputName")]
    [InlineData(SampleRole.New, "UISocialSystem", "horn", "UISocialSystem/labaInput")]
    [InlineData(SampleRole.New, "UIGuild", "create", "UIGuild/createDialog/m_name")]
    [InlineData(SampleRole.Warrior, "UIGuild", "announcementBtn", "UIGuild/setAnnouncement/m_input")]
    [InlineData(SampleRole.New, "UIRewardActivity", "礼包码", "UIRewardActivity/m_input")]
    [InlineData(SampleRole.New, "UIRegister", "", "UIRegister/name")]
    [InlineData(SampleRole.New, "UIRealNameConfirm", "", "UIRealNameConfirm/nameInput")]
    public void What_asks_for_a_text_takes_it_as_soon_as_it_opens(SampleRole role, string window, string presses, string field)
    {
        Enter(role);
        Command("task none");
        Open(window);
        foreach (string path in presses.Split(" > ", StringSplitOptions.RemoveEmptyEntries))
            Press(path);
        Fake.Type(Name);
        Step();
        Assert.EndsWith(Name, Find(field).Get<TextField>()!.Value, StringComparison.Ordinal);
    }
}
