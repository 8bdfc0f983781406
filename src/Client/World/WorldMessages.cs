namespace Willowgate;

/// <summary>Units that enter and leave sight.</summary>
static class WorldMessages
{
    const int Loot = 6, Trap = 12;

    // Dropped items and traps, told apart by the kind in their ids.
    internal static event Action<gs2c_look_info_item>? LootSeen;
    internal static event Action<long>? LootGone, TrapGone;

    /// <summary>Bits 47 to 51 of an id.</summary>
    static int KindOf(long id) => (int)(id >> 47 & 31);

    [MessageHandler]
    static void Processergs2c_look_info_player(gs2c_look_info_player message)
    {
        if (message.id != IHeroUnit.Current.Id)
            PlayerManager.instance.Create(message.id, message);
        IHeroUnit.Current.RoleDeadState();
    }

    [MessageHandler]
    static void Processergs2c_look_info_monster(gs2c_look_info_monster message)
    {
        MonsterManager.instance.Create(message.id, message);
        IHeroUnit.Current.RoleDeadState();
    }

    [MessageHandler]
    static void Processergs2c_look_info_npc(gs2c_look_info_npc message) => NpcManager.instance.Create(message.id, message);

    [MessageHandler]
    static void Processergs2c_look_info_item(gs2c_look_info_item message) => LootSeen?.Invoke(message);

    [MessageHandler]
    static void Processergs2c_actor_disapearlist(gs2c_actor_disapearlist message)
    {
        foreach (long id in message.id_list)
            switch (KindOf(id))
            {
                case Trap: TrapGone?.Invoke(id); break;
                case Loot: LootGone?.Invoke(id); break;
                default: CharacterManager.instance.DelCharacterUnit(id); break;
            }
    }
}
