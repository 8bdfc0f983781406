namespace Willowgate;

/// A button with which the hero takes up another calling.
public sealed class JobRoleAnimItem : Component
{
    public int cur_index;

    /// The hero moves as before until the server has agreed.
    void SwitchAnim()
    {
        if (MainCharacter.instance?.controller.Owner.Below<OccupationAnim>() is not { } movements)
            return;
        SendMessage(cur_index);
        movements.SetAnim((int)Helpers.playerData.m_info!.m_career);
    }

    static void SendMessage(int career) => GatewayClient.Inst.Send(new c2gs_change_career { career = career });
}
