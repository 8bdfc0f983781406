/*
 * Shows the windows from the account login to the choice of a role. Apart from Privacy, the scenes
 * end in Open<T>, which sets shared login state and then opens the window. Data goes in first:
 * Servers fills the server list, Roles adds the player's roles to that, and Notices reads a JSON
 * text. SavedAccounts and Partners go on working on UILogin after it has opened, through a timer.
 */
namespace Willowgate.Gallery;

/// <summary>The screens between the start of the game and its world.</summary>
static class LoginScenes
{
    /// <summary>
    /// Roles takes a name by index, so a count above four would run past the end.
    /// </summary>
    static readonly string[] s_names = ["顾长风", "沈听雨", "陆归云", "叶知秋"];

    [Scene("login", Seconds = 0.8f)]
    static void Account(SceneObject stage) => Open<UILogin>();

    [Scene("login saved accounts", Seconds = 0.8f)]
    static void SavedAccounts(SceneObject stage)
    {
        // The last name, hans08, is the one left in Account when the window opens.
        foreach (string name in (string[])["anna01", "berta02", "chen33", "doris04", "emil05", "feng66", "gina07", "hans08"])
        {
            LocallySaveFile.instance.GetAcc(name);
            LocallySaveFile.instance.Account = name;
        }
        Open<UILogin>();
        // The delay gives the window time to set up the MeshController that the callback relies
        // on, and still ends well within the scene's 0.8 seconds.
        LoginTimers.instance.After(0.2f, static () =>
        {
            UIManager.instance.GetUI<UILogin>()!.MeshController!.OnChangeAcountClick();
            // Other scenes expect no saved accounts.
            LocallySaveFile.instance.Destroy();
        });
    }

    /// <summary>The end of the second text, with a partner for every possible link.</summary>
    [Scene("login partners", Seconds = 0.8f)]
    static void Partners(SceneObject stage)
    {
        // Set before UILogin opens, so that a text built on opening already finds the seven
        // entries.
        Define.PartnerPolicies = [.. Enumerable.Repeat("https://localhost/privacy", 7)];
        Open<UILogin>();
        LoginTimers.instance.After(0.2f, static () =>
        {
            var page = UIManager.instance.GetUI<UILogin>()!.Owner.Child(0)!.Child("agreements/privacy")!;
            page.Active = true;
            page.Child("page")!.Get<ScrollView>()!.ScrollTo(0, 1);
        });
    }

    [Scene("login privacy", Seconds = 0.8f)]
    static void Privacy(SceneObject stage) => UIPrivacyPolicy.Ask();

    [Scene("login register", Seconds = 0.8f)]
    static void Register(SceneObject stage)
    {
        Open<UILogin>();
        Open<UIRegister>();
    }

    [Scene("login give up account", Seconds = 0.8f)]
    static void GiveUp(SceneObject stage)
    {
        Open<UILogin>();
        Open<UIAccountCancellation>();
    }

    [Scene("login real name", Seconds = 0.8f)]
    static void RealName(SceneObject stage) => Open<UIRealNameConfirm>();

    [Scene("login notices", Seconds = 0.8f)]
    static void Notices(SceneObject stage)
    {
        // The entries are out of order by sort, one has an empty content, and the last five have
        // neither content nor state, so missing fields are tried as well. The /n is a slash and a
        // letter, not a JSON line break.
        NoticeDataManager.instance.Read("""
            {"list":[{"sort":2,"title":"行路须知","content":"按住地面或方向键即可行走。","state":0},{"sort":3,"title":"双倍经验周末","content":"","state":1},
            {"sort":1,"title":"青柳镇开门迎客","content":"欢迎来到青柳镇！/n/n愿你一路平安。","state":2},
            {"sort":4,"title":"新服踏雪"},{"sort":5,"title":"维护预告"},{"sort":6,"title":"防骗提醒"},{"sort":7,"title":"客服时间"},
            {"sort":8,"title":"版本说明"}]}
            """);
        Open<UINotice>();
    }

    [Scene("login minors", Seconds = 0.8f)]
    static void Minors(SceneObject stage) => Open<UINonage>();

    [Scene("login server", Seconds = 0.8f)]
    static void Server(SceneObject stage)
    {
        Servers();
        Open<UIRecentServer>();
    }

    [Scene("login servers", Seconds = 0.8f)]
    static void ServerList(SceneObject stage)
    {
        Servers();
        Open<UIChoiceServer>();
    }

    static void Servers()
    {
        // The last server, 2, is also the one that gets a level below.
        var list = new ls2c_gameserverlist_ret { region_cnt = 2, last_game_server = 2 };
        // Its length sets the number of servers, so the names split in the loop must be seven too.
        // For i = 1 the entry is id 2, "S2,听雨", status 0, level 46, region 初柳区; the region changes
        // from the fifth server on.
        int[] states = [0, 0, 1, 10, 100, 0, 0];
        for (int i = 0; i < states.Length; i++)
            list.game_servers.Add(new()
            {
                id = i + 1, name = $"S{i + 1},{"青柳 听雨 望舒 惊鸿 寒江 折柳 知秋".Split(' ')[i]}", status = states[i],
                level = i == 1 ? 46 : 0, region_name = i < 4 ? "初柳区" : "新芽区",
            });
        ServerDataManager.instance.Init(list);
    }

    [Scene("login no role", Seconds = 0.8f)]
    static void NoRole(SceneObject stage) => Roles(0);

    [Scene("login one role", Seconds = 0.8f)]
    static void OneRole(SceneObject stage) => Roles(1);

    [Scene("login four roles", Seconds = 0.8f)]
    static void FourRoles(SceneObject stage) => Roles(4);

    /// <summary>
    /// Levels are 12, 29, 46 and 63, careers 1, 2, 3 and 1, and sex alternates from 0. Clothes and
    /// weapon go up by ten with the career: 10121 and 10221 for career 2. A count of 0 hands over
    /// an empty list.
    /// </summary>
    static void Roles(int count)
    {
        Servers();
        // Open sets this too, but only after Init has run.
        IRoleFigure.Current = new RoleFigures();
        ChoiceRoleData.instance.Init(Enumerable.Range(0, count).Select(static i => new user_player_data
        {
            player_id = i + 1, name = s_names[i], level = 12 + 17 * i, career = i % 3 + 1, sex = i % 2,
            clothes_Id = 10111 + i % 3 * 10, weapon_Id = 10211 + i % 3 * 10,
        }));
        Open<UIChoiceRole>();
    }

    [Scene("login new role", Seconds = 0.8f)]
    static void NewRole(SceneObject stage) => Open<UICreateRole>();

    [Scene("login first steps", Seconds = 0.8f)]
    static void FirstSteps(SceneObject stage) => Open<UIGameStartTip>();

    [Scene("login silence", Seconds = 0.8f)]
    static void Silence(SceneObject stage)
    {
        Open<UIHoldOn>();
        Open<UINetworkTimeout>();
    }

    /// <summary>
    /// Both values are shared by the whole game, so they are set anew before each window and don't
    /// depend on the scene before. A scene that opens two windows replaces the RoleFigures of the
    /// first.
    /// </summary>
    static void Open<T>() where T : UnitBase, IUIPanel, new()
    {
        Game.OpenLoginNum = 1;
        IRoleFigure.Current = new RoleFigures();
        UIManager.instance.OpenUI<T>();
    }
}
