/*
 * Brings the guild window into one state per scene. Open is the shared path: it enters the world
 * as a sample role, opens UIGuild and presses a chain of controls. The role settles what the
 * window has to show, so the finder scenes use Taoist and the pages with tabs use Warrior or Mage.
 * Where presses alone don't give the wanted picture, a scene pushes a server message afterwards
 * and waits 0.2 for the window to take it up.
 */
namespace Willowgate.Gallery;

static class GuildScenes
{
    /// <summary>
    /// Seven characters, used where a leader's name appears, to try the layout with a wide name.
    /// </summary>
    const string LongestName = "欧阳慕容秦破岳";

    [Scene("guild-finder")]
    static void Finder(Driver game) => Open(game, SampleRole.Taoist, "青柳会");

    [Scene("guild-finder-empty")]
    static void FinderEmpty(Driver game)
    {
        Open(game, SampleRole.Taoist);
        // The text must match no guild, else the list would not be empty. Typing comes before the
        // press on find, which searches for what the field then holds.
        game.Type("UIGuild/search", "无此帮会");
        game.Press("UIGuild/find");
    }

    [Scene("guild-finder-longest")]
    static void FinderWithLongestNames(Driver game)
    {
        Open(game, SampleRole.Taoist);
        // Pushed after Open, so that this single row arrives at a window already on screen.
        // int.MaxValue is 2147483647 and makes the fight column hold ten digits.
        game.Push(new gs2c_get_league_list
        {
            page = 1, league_list = { new league { id = 1, name = "天下第一大帮", leader = LongestName, total_fight = int.MaxValue } },
        });
        game.Wait(0.2);
    }

    [Scene("guild-create")]
    static void Create(Driver game) => Open(game, SampleRole.Taoist, "create");

    [Scene("guild-info")]
    static void Info(Driver game) => Open(game, SampleRole.Warrior);

    [Scene("guild-announcement")]
    static void Announcement(Driver game) => Open(game, SampleRole.Warrior, "announcementBtn");

    /// <summary>
    /// The presses depend on each other: the tab, then the row of the member 白芷, then operate.
    /// Without that member in the list the scene can't go on.
    /// </summary>
    [Scene("guild-members")]
    static void Members(Driver game) => Open(game, SampleRole.Warrior, "tab_2", "白芷", "operate");

    [Scene("guild-applications")]
    static void Applications(Driver game) => Open(game, SampleRole.Warrior, "tab_3");

    /// <summary>
    /// Same press as in Applications, so a difference between the two pictures comes from the role
    /// alone.
    /// </summary>
    [Scene("guild-applications-member")]
    static void ApplicationsOfMember(Driver game) => Open(game, SampleRole.Mage, "tab_3");

    [Scene("guild-terms")]
    static void Terms(Driver game) => Open(game, SampleRole.Warrior, "tab_3", "refuseAll", "setBtn");

    [Scene("guild-buildings")]
    static void Buildings(Driver game)
    {
        Open(game, SampleRole.Warrior, "tab_4");
        game.Push(new gs2c_change_leader_league { new_leader_name = LongestName });
        game.Wait(0.2);
    }

    [Scene("guild-donation")]
    static void Donation(Driver game) => Open(game, SampleRole.Warrior, "tab_4", "donate");

    [Scene("guild-shop")]
    static void Shop(Driver game)
    {
        Open(game, SampleRole.Warrior, "tab_4", "shopCard/enter");
        // Reports a finished purchase as the server would; no buy button is pressed for it.
        game.Push(new gs2c_leagueshop_buy { shop_id = 3, left_devote = 2850 });
        game.Wait(0.2);
    }

    [Scene("guild-bonuses")]
    static void Bonuses(Driver game) => Open(game, SampleRole.Warrior, "tab_4", "bonusCard/enter");

    [Scene("guild-skills")]
    static void Skills(Driver game)
    {
        Open(game, SampleRole.Warrior, "tab_4", "skillCard/enter");
        game.Push(new gs2c_league_open_building_skill { skill_ids = { 104, 210 } });
        game.Wait(0.2);
    }

    [Scene("guild-list")]
    static void List(Driver game) => Open(game, SampleRole.Warrior, "tab_5");

    [Scene("guild-member-tabs")]
    static void MemberTabs(Driver game) => OpenOtherMemberPage(game, "GuildMemberTabs");

    [Scene("guild-member-groups")]
    static void MemberGroups(Driver game) => OpenOtherMemberPage(game, "GuildMemberGroups");

    /// <summary>
    /// Paths are relative to the window and pressed in the order given, since a control may appear
    /// only after an earlier press: "tab_4", "donate" presses UIGuild/tab_4 and then
    /// UIGuild/donate. Without presses the window stays on the page it opens with.
    /// </summary>
    static void Open(Driver game, SampleRole role, params string[] presses)
    {
        game.Enter(role);
        game.Open<UIGuild>();
        foreach (string path in presses)
            game.Press($"UIGuild/{path}");
    }

    /// <summary>
    /// Shows the member tab with another template. The first Open is needed to reach UIJoinedFace,
    /// whose entry 1 belongs to tab_2, as the list counts from zero. Closing and reopening lets the
    /// window start again with the new panel; this works only while the same face object lives on
    /// through the close.
    /// </summary>
    static void OpenOtherMemberPage(Driver game, string template)
    {
        Open(game, SampleRole.Warrior);
        var face = game.Find("UIGuild/Join").Get<UIJoinedFace>()!;
        face.panelList[1] = Assets.Load<Template>(template)!.Clone(face.Owner);
        UIManager.instance.CloseUI<UIGuild>();
        game.Open<UIGuild>();
        game.Press("UIGuild/tab_2");
    }
}
