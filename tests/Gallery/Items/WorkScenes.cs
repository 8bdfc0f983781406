/*
 * Opens the windows for forging, adding stars and synthesis, and the advice on growing stronger.
 * SampleRole.New gives the bare states, the default role the filled ones. Commands go in before
 * the window opens, so that it meets the prepared state.
 */
namespace Willowgate.Gallery;

static class WorkScenes
{
    [Scene("forge")]
    static void Forge(Driver game)
    {
        game.Enter();
        game.Open<UIForge>();
    }

    [Scene("forge-best")]
    static void BestValues(Driver game)
    {
        Forge(game);
        game.Press("UIForge/bestValues");
    }

    [Scene("forge-empty")]
    static void NothingToForge(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIForge>();
    }

    [Scene("star-up", Seconds = 0)]
    static void StarUp(Driver game)
    {
        game.Enter();
        // Sent before the press on work, so that the attempt runs under this setting.
        game.Command("forge win");
        game.Open<UIEquipUpStar>();
        game.Press("UIEquipUpStar/work");
    }

    [Scene("star-up-new")]
    static void FirstStar(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIEquipUpStar>();
    }

    [Scene("synthesis")]
    static void Synthesis(Driver game)
    {
        game.Enter();
        game.Open<UIZhongjiHecheng>().SetCommand("2");
    }

    [Scene("synthesis-rows")]
    static void RowsWithoutMaterials(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIZhongjiHecheng>().SetCommand("6");
    }

    [Scene("grow-stronger")]
    static void Recommendations(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("level 30");
        // Steps of 0.1 make this about forty frames, in which what the new level sets off can play
        // out before the window opens.
        game.Wait(4, frame: 0.1);
        game.Open<RebirthAddFightTip>();
    }
}
