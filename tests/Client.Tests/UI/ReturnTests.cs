namespace Willowgate.Tests.UI;

public sealed class ReturnTests : InGame
{
    [Theory]
    [InlineData("UIGuild", "成员", "operate", "UIButtonList/查看详情", nameof(UICharacter))]
    [InlineData("UIGuild", "成员", "operate", "UIButtonList/私聊", nameof(UISocialSystem))]
    [InlineData("UISocial", "好友", "", "UISocial/m_menu/查看", nameof(UICharacter))]
    [InlineData("UISocial", "好友", "", "UISocial/m_menu/私聊", nameof(UISocialSystem))]
    [InlineData("UIFriend", "附近", "", "UIFriend/m_menu/查看", nameof(UICharacter))]
    [InlineData("UISocialSystem", "联系人", "", "UISocialSystem/contactMenu/查看", nameof(UICharacter))]
    [InlineData("UITeam", "附近玩家", "", "UITeam/m_menu/私聊", nameof(UISocialSystem))]
    public void A_list_stays_as_it_was_over_a_look_at_somebody_in_it(string window, string tab, string button, string entry, string page)
    {
        Enter();
        Open(window);
        Press($"{window}/{tab}");
        Wheel($"{window}/row#3", -20);
        Press(FindAll($"{window}/row").MinBy(static row => row.WorldPosition.Y)!);
        if (button.Length > 0)
            Press($"{window}/{button}");
        string before = Shown();
        Press(entry);
        Press($"{page}/close");
        Assert.Equal(before, Shown());
        if (button.Length > 0)
        {
            // He is still selected.
            Press($"{window}/{button}");
            Assert.True(Sees(entry));
        }

        string Shown() =>
            string.Join('\n', FindAll($"{window}/row").Select(static row => $"{row.WorldPosition.Y:0.00} {Read(row).Split('|')[0]}"));
    }
}
