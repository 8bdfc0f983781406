namespace Willowgate;

/// <summary>A button that changes the hero's career.</summary>
public sealed class JobRoleAnimItem : Component
{
    public int cur_index;

    /// <summary>The old animations stay until the server confirms.</summary>
    void SwitchAnim()
    {
        if (MainCharacter.instance?.controller.Owner.Below<OccupationAnim>() is not { } movements)
            return;
        SendMessage(cur_index);
        movements.SetAnim((int)Helpers.playerData.m_info!.m_career);
    }

    static void SendMessage(int career) => GatewayClient.Inst.Send(new c2gs_change_career { career = career });
}
