namespace Willowgate;

public enum GameEventEnum
{
    Npc_Click, Input_Click, Team_Create, Team_Dismiss, Game_Pause, Game_Resume, Auto_Attack, Role_Detour, Open_Role_Detour,
    See_Wings, VoiceMessageSend, JoinVoiceRoom, LeaveVoiceRoom, VoiceButtonStateChange, TimeSDK_Back, Map_Image_Down_End,
}

[Scripted]
public sealed class GameEventManager : EventControler<GameEventEnum>;

/// <summary>The short name under which features reach the `UIEventManager`.</summary>
public sealed class UIEM : SingleInstance<UIEventManager>;

/// <summary>The short name under which features reach the `GameEventManager`.</summary>
[Scripted] public sealed class GEM : SingleInstance<GameEventManager>;

/// <summary>One callback list a field. Each feature adds the fields whose types it owns.</summary>
[Scripted]
public sealed partial class EventDeleManager : SingleInstance<EventDeleManager>;
