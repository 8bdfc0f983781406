namespace Willowgate;

sealed class GuildFeature : IFeature
{
    public void Register()
    {
        Relations.instance.GuildName = static id => GuildInfo.instance.GetLeagueName(id) ?? "";
        PlayerData.Entering += static (_, message) => GuildInfo.instance.Enter(message);
        PlayerData.HeroPropertyChanged += static (code, value) => GuildInfo.instance.OnPropertyChanged((Property_Type)code, value);
        Game.WorldEntered += static () =>
        {
            if (GuildInfo.instance.m_haveGuild && !Game.MisCross)
                GuildInfo.instance.SendMsgToGetGuildInfo();
        };
        UIEventEnum.Reconnected.Subscribe(static () => GuildInfo.instance.SetGuildRe());
        RedDotManager.instance.Register(new RedDot_Guild());
        RegisterChat();
    }

    static void RegisterChat()
    {
        ChatGuild.instance.HasGuild = static () => GuildInfo.instance.m_haveGuild;
        ChatGuild.instance.RequestMembers = static () => GuildInfo.instance.SendMsgGetMemberInfo(0);
        UIEventEnum.GuildMembersChanged.Subscribe(static () =>
            ChatGuild.instance.MembersArrived?.Invoke([.. GuildInfo.instance.m_memberInfo.Values.Select(member => member.ToContact())]));
    }
}

/// <summary>Applications wait for an officer's answer.</summary>
public sealed class RedDot_Guild : RedDotBase
{
    public override RedDotType GetRedDotType() => RedDotType.Menu_Guild;

    public override void AddEvent()
    {
        Listen(UIEventEnum.GuildApplicationsChanged, CheckRedState);
        Listen(UIEventEnum.GuildRemindersChanged, CheckRedState);

        // A task unlocks the function, and the tasks may arrive after the applications.
        Listen(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, CheckRedState);
        base.AddEvent();
    }

    public override bool ShowRedDot(object[]? args) => base.ShowRedDot(args) && TipsManager.instance.HavGuildRe;

    public override void OpenUI() => UIManager.instance.OpenUI<UIGuild>();
}
