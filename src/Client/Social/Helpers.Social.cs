namespace Willowgate;

/// <summary>The window that asked to look at another player.</summary>
public enum BeforeSee_Type { None, RankList_See, Chat_See, Guild_See, Team, Friend, Mobai }

/// <summary>Looking at another player, and talking to him.</summary>
public partial class Helpers
{
    /// <summary>The one of them that is open comes back when the role window closes.</summary>
    static readonly Dictionary<BeforeSee_Type, string[]> s_askingWindows = new()
    {
        [BeforeSee_Type.RankList_See] = ["UIRankingList"],
        [BeforeSee_Type.Chat_See] = [nameof(UISocialSystem)],
        [BeforeSee_Type.Guild_See] = ["UIGuild"],
        [BeforeSee_Type.Team] = [nameof(UITeam)],
        [BeforeSee_Type.Friend] = [nameof(UIFriend), nameof(UISocial), nameof(UISocialSystem)],
        [BeforeSee_Type.Mobai] = ["UIMobai"],
    };

    public static BeforeSee_Type SeeType { get; set; }

    /// <summary>Asks for a player's details; the handler of the reply calls `SetPanelBeforeSee`.</summary>
    public static void SeePlayer(long id, BeforeSee_Type type)
    {
        if (IMapRules.Current.Type == Map_Type.AreaFight)
        {
            UIMessageNew.AddString("此场景无法查看其他玩家信息！");
            return;
        }
        SeeType = type;
        GatewayClient.Inst.Send(new c2gs_rank_look { player_id = id });
    }

    /// <summary>Opens the role window on `UICharacter.LookPlayerInfo`, in place of the window that asked.</summary>
    public static void SetPanelBeforeSee()
    {
        var windows = UIManager.instance;
        string? asker = s_askingWindows.GetValueOrDefault(SeeType)?.FirstOrDefault(windows.IsShown);
        windows.OpenUI<UICharacter>().OpenPanel(UICharacter.CharacterTabType.Character, CharacterDetailPanelType.equipmentPanel);
        if (asker is not null)
            windows.PushRelevan(nameof(UICharacter), asker);
    }

    public static void PrivateChat(long id, CommonEnum.Career_Type career, string name, int level, int reinLev, Online_State_Type online,
        string? funcName) =>
        PrivateChat(new FriendData(id, career, name, level, reinLev, online, Friend_Option_Type.Recent, funcName));

    /// <summary>Opens the chat window on the conversation with this player.</summary>
    public static void PrivateChat(FriendData contact)
    {
        var partner = FriendManager.instance.AddRecent(contact);
        UISocialSystem.Open(SocialSystem_Type.Friend).SetPrivate(partner);
    }

    public static void PlayVoIP(SMSData message)
    {
        if (VoiceReference.Of(message) is not { } voice)
            return;
        VoiceChatManager.instance.PlayVoice(voice.FileId);
        if (message.yetPlay)
            return;
        message.yetPlay = true;
        UIEventManager.instance.OnEvent(UIEventEnum.VoicePlayed, voice.FileId);
    }
}
