namespace Willowgate;

/// <summary>The list of gestures.</summary>
public sealed class UIListNode : Component
{
    [Field] ActionItem m_node = null!;
    [Field] Sprite ground = null!;

    protected override void OnCreated()
    {
        Rows.Fill(m_node, [.. RoleActionDefManager.data.Values.OrderBy(static row => row.m_id)], static (cell, row) => cell.OnInfo(row));
        // The template's ground is as high as one line.
        var grid = m_node.Owner.Parent!.Get<Grid>()!;
        ground.Height += (RoleActionDefManager.data.Count - 1) / grid.Limit * (int)grid.CellHeight;
    }
}

public sealed class ActionItem : Component
{
    const int Alone = 1, WithPartner = 2, RidingText = 70438;

    [Field] Sprite m_icon = null!;
    [Field] Label actionName = null!;

    RoleActionDef? cur_data;

    public void OnInfo(RoleActionDef row) => (cur_data, m_icon.Picture, actionName.Text) = (row, row.m_icon_mesh, row.m_name1);

    void OnClick()
    {
        if (ControlKey.m_bStopControl || cur_data is not { m_state: Alone or WithPartner } row
            || MainCharacter.instance?.controller is not { } hero)
            return;
        if (hero.IsMount())
        {
            Helpers.SendMessage(RidingText);
            return;
        }
        var states = hero.FsmMachine;
        if (states.IsOrWillBe(CharacterStateType.DEAD_STATE) || states.IsOrWillBe(CharacterStateType.SKILL_STATE)
            || states.IsOrWillBe(CharacterStateType.HIT_STATE))
            return;
        if (row.m_state == WithPartner)
            hero.Idle();
        else
            GameGlobalData.instance.mSeleteCharacter = GameGlobalData.instance.m_intimate_contact_target = null;
        EventDeleManager.instance.intimateRoleSelectEvent?.Invoke((Anim_State)row.m_state, row.m_id, hero.m_info.m_ID);
    }
}
