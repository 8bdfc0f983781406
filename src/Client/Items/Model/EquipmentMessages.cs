namespace Willowgate;

static class EquipmentMessages
{
    [MessageHandler]
    static void Processergs2c_sync_equip_event(gs2c_sync_equip_event message)
    {
        if (message.player_id == Helpers.PlayerInfo.m_ID)
            EquipMents.instance.SetEquipMent(message);
        else if (CharacterManager.instance.GetCharacter(message.player_id) is MessageCharacterController other)
            Dress(other, message);
    }

    /// <summary>Strengthening and sockets have no window, so their answers change nothing.</summary>
    [MessageHandler]
    static void Processergs2c_equip_streng(gs2c_equip_streng message) { }

    [MessageHandler]
    static void Processergs2c_stone_hole(gs2c_stone_hole message) { }

    [MessageHandler]
    static void Processergs2c_stone_inlay(gs2c_stone_inlay message)
    {
        if (message is { op_type: (int)InlayChange.Inlaid, equip_id: not 0 })
            EquipMents.instance.FindWornOrCarried(message.equip_id)?.Bind = message.bind;
    }

    static void Dress(MessageCharacterController other, gs2c_sync_equip_event message)
    {
        var info = other.m_info;
        int worn = message.is_equip != 0 ? message.equip_data_id : 0;
        switch ((EquipPart)message.part)
        {
            case EquipPart.Clothe:
                info.m_configID = worn;
                ReloadBody(other);
                break;
            case EquipPart.Fashion:
                info.m_fashionId = worn;
                ReloadBody(other);
                break;
            case EquipPart.Weapon:
                info.m_weaponConfigID = message.equip_data_id;
                if (info.m_fashionWeaponId <= 0)
                    other.ChangeWeaponMesh();
                break;
            case EquipPart.fashionWeapon:
                info.m_fashionWeaponId = message.equip_data_id;
                other.ChangeWeaponMesh();
                break;
        }
    }

    static void ReloadBody(MessageCharacterController other)
    {
        var info = other.m_info;
        info.m_modelName = info.m_older_modelName = EquipMents.GetDefaltModle(info.m_career, info.m_sex);
        info.Wear(info.m_configID);
        info.Wear(info.m_fashionId);
        if (LocallySaveFile.instance.IsOpenSimplePlayer)
            info.m_modelName = PlayerManager.GetDefaulModelName(info.m_career);
        other.ChangeModelMesh();
    }
}
