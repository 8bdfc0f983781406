namespace Willowgate.PracticeServer;

/// Changes the hero as a person types it.
sealed class HeroProperties : IServerFeature
{
    const int Conditions = 9, WingAnswer = 1;

    public void Register(Server server)
    {
        void Tell(IMessage message)
        {
            foreach (var session in server.Sessions)
                if (session.IsGame && session.Of<Whereabouts>().IsIn)
                    session.Send(message);
        }
        server.Command("prop", "CODE VALUE: a property of the hero", words =>
            Tell(new gs2c_player_single_property { type = int.Parse(words[0], null), value = long.Parse(words[1], null) }));
        server.Command("condition", "[BIT]: a condition of the hero, such as 17, fear; without a number all end", words =>
            Tell(new gs2c_player_single_property { type = Conditions, value = words.Length == 0 ? 0 : 1L << int.Parse(words[0], null) }));
        server.Command("wings", "ID: the hero's wings; 0 takes them off", words =>
            Tell(new gs2c_wing_train { type = WingAnswer, wing = int.Parse(words[0], null), value = int.Parse(words[0], null) }));
    }
}
