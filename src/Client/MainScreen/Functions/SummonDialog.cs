namespace Willowgate;

/// Another player calls for help: a dialog offers for a minute to go there.
sealed class SummonDialog : RoleStore<SummonDialog>
{
    const int Seconds = 60, GoThere = 67, GuildCallText = 900428, TeamCallText = 900429;

    TimeTask? zhaojiTimer;

    /// `summon` is kind, summoner, map, x, y. A dead hero is not called.
    public static void Open(string[] summon)
    {
        if (MainCharacter.instance?.controller is not { mDead: false })
            return;
        if (summon is [var kindText, var name, var mapText, var xText, var yText, ..] && int.TryParse(kindText, out int kind) && kind is 1 or 2
            && int.TryParse(mapText, out int mapId) && MapDefManager.GetDataByID(mapId) is { } map
            && int.TryParse(xText, out int x) && int.TryParse(yText, out int y))
        {
            string format = Helpers.Language(kind == 1 ? GuildCallText : TeamCallText);
            instance.OpenZhaojiTip(string.Format(format, Markup.Literal(name), map.m_name, x, y), $"{mapId},{x},{y}");
        }
        else
            Log.Warn($"A summon cannot be followed: {string.Join(';', summon)}");
    }

    protected override void OnDropped() => TimeTaskManager.instance.RemoveTask(zhaojiTimer);

    void OpenZhaojiTip(string text, string place)
    {
        TimeTaskManager.instance.RemoveTask(zhaojiTimer);
        var dialog = UIManager.instance.OpenUI<UICommonHint>();
        dialog.SetHint(HintType.Exit | HintType.Center | HintType.Text, text, UIHelper.GetOkWord(), () =>
        {
            NpcOperations.Send(GoThere, place);
            UIManager.instance.CloseUI<UICommonHint>();
        });
        dialog.SetTimeCountDown(Seconds);
        var shown = Hint.Current;
        // The dialog may be asking something else by then.
        zhaojiTimer = TimeTaskManager.instance.AddTask(_ =>
        {
            if (ReferenceEquals(Hint.Current, shown))
                UIManager.instance.CloseUI<UICommonHint>();
        }, Seconds, null);
    }
}
