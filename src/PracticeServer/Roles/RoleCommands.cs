namespace Willowgate.PracticeServer;

/// <summary>Commands that change the hero.</summary>
sealed class RoleCommands : IServerFeature
{
    const int LastConditionBit = 62;

    public void Register(Server server)
    {
        server.Command("level", "sets the hero's level", SetLevel);
        server.Command("prop", "sets a property of the hero by its code",
            (Session session, int code, long value) => session.Of<Progress>().Set((Property_Type)code, value));
        server.Command("condition", "sets a condition of the hero, such as 17, fear; without a number all end", SetCondition);
    }

    static void SetLevel(Session session, int level)
    {
        CommandException.ThrowIfOutside(level, 1, Progress.MaxLevel);
        session.Of<Progress>().Set(Property_Type.Exp, 0);
        session.Of<Progress>().Set(Property_Type.Level, level);
    }

    static void SetCondition(Session session, int? bit = null)
    {
        CommandException.ThrowIfOutside(bit ?? 0, 0, LastConditionBit);
        session.Of<Progress>().Set(Property_Type.StateFlag, bit is { } number ? 1L << number : 0);
    }
}
