namespace Willowgate;

[Window(Template = "NetworkTimeout", Band = WindowBand.Dialog)]
public sealed class UINetworkTimeout : UIPanelBase<NetworkTimeout, UIDataInfoBase>;

/// <summary>Shown when a wait takes long; closes when the wait ends.</summary>
public sealed class NetworkTimeout : UIPanelControl
{
    protected override void OnFrame()
    {
        if (UIManager.instance.GetUI<UIHoldOn>() is not { Owner.Active: true })
            CloseUI();
    }

    void Button1() => IPlatformServices.Current.Quit();

    /// <summary>Before the first login screen, the start-up retries by itself.</summary>
    void Button2()
    {
        CloseUI();
        LoginFlow.Cancel(SessionState.Offline);
        if (Game.IdentifyMessage.Length > 0)
            LoginFlow.ShowLogin();
    }
}

[Window(FullScreen = true)]
public sealed class UIGameStartTip : UIPanelBase<GameStartTip, UIDataInfoBase>;

/// <summary>Greets a new role, once.</summary>
public sealed class GameStartTip : UIPanelControl
{
    const string Key = "UIGameStartTipIDs";

    static List<string> PendingRoles => [.. Prefs.Text(Key).Split(';', StringSplitOptions.RemoveEmptyEntries)];

    public static void Remember(long role) => Prefs.Set(Key, $"{Prefs.Text(Key)}{role};");

    public static bool IsWaiting(long role) => PendingRoles.Contains($"{role}");

    void GameStartTipBtnClick()
    {
        var pending = PendingRoles;
        pending.RemoveAll(static id => id == $"{ChoiceRoleData.instance.usePlayerId}");
        Prefs.Set(Key, string.Concat(pending.Select(static id => id + ";")));
        CloseUI();
        UIEventManager.instance.OnEvent(UIEventEnum.StartTipRead);
    }
}
