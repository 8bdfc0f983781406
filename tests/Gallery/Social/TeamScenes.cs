/*
 * Shows the team window, the team part of the main screen and the server transfer window. `Open`
 * enters the game and presses widgets in the team window; `Form` builds on it to found a team,
 * which the scenes with members start from.
 */
namespace Willowgate.Gallery;

static class TeamScenes
{
    [Scene("team")]
    static void Own(Driver game)
    {
        Form(game);
        game.Press("UITeam/白芷");
    }

    [Scene("team-empty")]
    static void Empty(Driver game) => Open(game);

    [Scene("team-near")]
    static void Near(Driver game) => Open(game, "UITeam/NearTeam");

    [Scene("team-near-one")]
    static void NearOne(Driver game) => Open(game, "UITeam/NearTeam", "UITeam/韩铁衣/see");

    [Scene("team-players")]
    static void Players(Driver game) => Open(game, "UITeam/NearPlayers");

    [Scene("team-requests")]
    static void Requests(Driver game)
    {
        // The window is open on this page before the two invitations come in, so they must appear
        // in it live.
        Open(game, "UITeam/TeamRequest");
        game.Command("team invite 楚天阔");
        game.Command("team invite 燕归来");
    }

    [Scene("team-hud")]
    static void Hud(Driver game)
    {
        Form(game);
        game.Command("team hurt 白芷");
        game.Press("UITeam/close");
        game.Press("UIMain/teamTog");
        game.Wait(3);
    }

    [Scene("team-hud-search")]
    static void Search(Driver game)
    {
        game.Enter();
        game.Press("UIMain/teamTog");
        game.Press("TeamTab/search");
        game.Type("TeamTab/inputName", "采薇");
        game.Press("TeamTab/find");
    }

    [Scene("transfer")]
    static void Transfer(Driver game)
    {
        game.Enter(SampleRole.Taoist);
        game.Open<UIChangeServer>();
    }

    [Scene("transfer-empty")]
    static void NoTargets(Driver game)
    {
        // Runs the whole other scene first, then presses its button.
        Transfer(game);
        game.Press("UIChangeServer/choose");
    }

    static void Form(Driver game)
    {
        Open(game, "UITeam/createBtn");
        // Indices into the server's neighbours, so there must be at least fifteen. The wait below
        // gives the four time to join before a scene presses a member's name.
        foreach (int neighbour in (int[])[0, 2, 6, 14])
            FriendManager.instance.Team(game.Server.Neighbours[neighbour].Id);
        game.Wait(4);
    }

    static void Open(Driver game, params string[] presses)
    {
        game.Enter();
        game.Open<UITeam>();
        Array.ForEach(presses, game.Press);
    }
}
