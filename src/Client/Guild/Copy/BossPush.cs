/*
 * Makes the badge available while any guild boss is open, and opens the guild window on a click.
 */
namespace Willowgate;

/// <summary>The main screen's badge while a guild boss is open.</summary>
public sealed class BossPush : Component
{
    const int CaptionText = 10066;

    [Field] UIJumpLabel m_label = null!;

    protected override void OnCreated() => ListenAlways(UIEventEnum.GuildBossOpen, PushState);

    protected override void OnStart()
    {
        m_label.SetText(Helpers.Language(CaptionText), jump: true);
        // The event may have been raised before this component existed, so the present state is
        // read once.
        PushState(GuildInfo.instance.IsHaveOpenBoss);
    }

    void PushState(bool isOpen) => Owner.Get<FunctionManageItem>()!.IsAvailable = isOpen;

    void Click() => UIManager.instance.OpenUI<UIGuild>();
}
