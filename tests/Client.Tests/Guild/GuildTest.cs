using Willowgate.PracticeServer;

namespace Willowgate.Tests.Guilds;

public abstract class GuildTest : InGame
{
    protected static GuildInfo Store => GuildInfo.instance;

    /// <summary>The guild and the rank over the hero's head.</summary>
    protected static (string, int) Sign => (Hero.m_info.m_leagueName, Hero.m_info.m_leagueRole);

    protected static string Question => Read(FindAll(nameof(UICommonHint))[0]);

    protected void OpenGuild(SampleRole role, params string[] presses)
    {
        Enter(role);
        ClearSent();
        Open<UIGuild>();
        Use(presses);
    }

    /// <summary>Presses these things of the guild window in turn.</summary>
    protected void Use(params string[] paths) => Array.ForEach(paths, path => Press($"UIGuild/{path}"));

    protected void Confirm() => Press($"UICommonHint/{UIHelper.GetOkWord()}");

    protected void Tell(string command)
    {
        Command(command);
        Wait(0.3);
    }

    protected void Receive(params IMessage[] messages)
    {
        Push(messages);
        Wait(0.3);
    }
}
