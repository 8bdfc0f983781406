namespace Willowgate;

/// <summary>Another player calls for help: a dialog offers for a minute to go there.</summary>
static class SummonDialog
{
    const int Seconds = 60, GuildCallText = 900428, TeamCallText = 900429;

    /// <summary>`summon` is kind, summoner, map, x, y. A dead hero is not called.</summary>
    public static void Open(string[] summon)
    {
        if (MainCharacter.instance?.controller is not { mDead: false })
            return;
        if (summon is [var kindText, var name, var mapText, var xText, var yText, ..] && int.TryParse(kindText, out int kind)
            && kind is 1 or 2
            && int.TryParse(mapText, out int mapId) && MapDefManager.GetDataByID(mapId) is { } map
            && int.TryParse(xText, out int x) && int.TryParse(yText, out int y))
        {
            string format = Helpers.Language(kind == 1 ? GuildCallText : TeamCallText);
            OpenZhaojiTip(string.Format(format, Markup.Literal(name), map.m_name, x, y), mapId, $"{mapId},{x},{y}");
        }
        else
            Log.Warn($"A summon cannot be followed: {string.Join(';', summon)}");
    }

    static async void OpenZhaojiTip(string text, int map, string place)
    {
        if (!await IStage.Current.Confirm(text, "", UIHelper.GetOkWord(), seconds: Seconds) || !await Travel.ConfirmLeaving(map))
            return;
        HeroOrder.RaiseGivenByPlayer();
        TaskTravel.StopHero();
        NpcOperations.Send(NpcOperation.GoToMap, place);
    }
}
