/*
 * Shows the social window as it opens, for a warrior and for a new role.
 */
namespace Willowgate.Gallery;

static class MailScenes
{
    [Scene("mail")]
    static void Full(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        game.Open<UISocial>();
    }

    [Scene("mail-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UISocial>();
    }
}
