namespace Willowgate.PracticeServer;

/// Commands that change the hero.
sealed class RoleCommands : IServerFeature
{
    const int WingType = 1, LastConditionBit = 62;

    public void Register(Server server)
    {
        server.Command("level", "sets the hero's level", SetLevel);
        server.Command("prop", "sets a property of the hero by its code",
            (Session session, int code, long value) => session.Of<Progress>().Set((RoleProperty)code, value));
        server.Command("condition", "sets a condition of the hero, such as 17, fear; without a number all end", SetCondition);
        server.Command("wings", "the hero wears these wings; 0 takes them off", SetWings);
    }

    static void SetLevel(Session session, int level)
    {
        CommandException.ThrowIfOutside(level, 1, Progress.MaxLevel);
        session.Of<Progress>().Set(RoleProperty.Experience, 0);
        session.Of<Progress>().Set(RoleProperty.Level, level);
    }

    static void SetCondition(Session session, int? bit = null)
    {
        CommandException.ThrowIfOutside(bit ?? 0, 0, LastConditionBit);
        session.Of<Progress>().Set(RoleProperty.Conditions, bit is { } number ? 1L << number : 0);
    }

    static void SetWings(Session session, int id)
    {
        var known = ChibangDefManager.data.Values.Where(row => row.m_type == WingType).Select(row => row.m_id).ToList();
        if (id != 0 && !known.Contains(id))
            throw new CommandException($"there are no wings {id}; there are {string.Join(", ", known)}");
        session.Send(new gs2c_wing_train { type = WingType, wing = id, value = id });
    }
}
