namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Whether the hero has a summoned pet.</summary>
    public static readonly UIEvent<bool> HeroHasPet = new(28001);
}

public partial class EventDeleManager
{
    /// <summary>The player has given the summoned pets a command.</summary>
    public Action<PetAIState>? petAIStateEvent;
}

/// <summary>The summoned pets in sight; the hero's own are also listed separately.</summary>
public sealed partial class PetManager : UnitRegistry<PetBase>
{
    /// <summary>A pet counts as lost when the hero's X or Z exceeds its own by more than this, but not the other way round.</summary>
    const float LostDistance = 10;

    readonly Dictionary<long, PetBase> m_list = [];

    public static PetManager instance => SingleInstance<PetManager>.instance;

    /// <summary>The last command; a new pet guards.</summary>
    public PetAIState cur_pet_ai_state { get; private set; } = PetAIState.guard;

    public int CurrentPetTotal() => m_list.Count;

    public PetBase? Create(long id, gs2c_look_info_pet message)
    {
        if (!TryCreate(id, out var unit))
            return null;
        unit.m_info.SetInfo(message);
        unit.petType = message.pet_type;
        Place(unit);
        if (message.posinfos is [var next, ..])
            unit.Move(unit.m_info.m_pos, Vector3SCChange.S2C(next.x, next.y, 0), 0, 0, MoveOrWalkState.Run);
        if (message.master_id != Helpers.PlayerInfo.m_ID)
            return unit;
        m_list[id] = unit;
        if (m_list.Count == 1)
        {
            if (message.first == 1)
                cur_pet_ai_state = PetAIState.guard;
            UIEventManager.instance.OnEvent(UIEventEnum.HeroHasPet, true);
        }
        return unit;
    }

    private protected override void OnRemoved(PetBase unit)
    {
        if (m_list.Remove(unit.m_info.m_ID) && m_list.Count == 0)
            UIEventManager.instance.OnEvent(UIEventEnum.HeroHasPet, false);
    }

    internal void ShowWithOwners()
    {
        foreach (var pet in All)
            pet.ShowWithOwner();
    }

    public override void Clear()
    {
        bool hadPet = m_list.Count > 0;
        m_list.Clear();
        base.Clear();
        if (hadPet)
            UIEventManager.instance.OnEvent(UIEventEnum.HeroHasPet, false);
    }

    /// <summary>The pet count for the summon limit: 0 when the limit is reached and one pet is lost, so
    /// that the hero may summon again.</summary>
    public int HavePetTotal()
    {
        if (m_list.Count < Helpers.playerData.dogzCount || IHeroUnit.Current.Unit is not { } hero)
            return m_list.Count;
        foreach (var pet in m_list.Values)
            if (hero.Owner.Position - pet.Owner.Position is { X: > LostDistance } or { Z: > LostDistance })
                return 0;
        return m_list.Count;
    }

    /// <summary>One request commands all the hero's pets.</summary>
    internal void OnUpdateBbState(PetAIState command)
    {
        if (m_list.Count == 0)
            return;
        cur_pet_ai_state = command;
        long target = command == PetAIState.attack ? GameGlobalData.instance.seleteCharacter?.m_info.m_ID ?? 0 : 0;
        GatewayClient.Inst.Send(new c2gs_petuseskill { skillId = (int)command, targetId = target });
    }

    [MessageHandler]
    static void Processergs2c_look_info_pet(gs2c_look_info_pet message)
    {
        if (instance.Create(message.id, message) is { } pet && message.first == 1)
            pet.SetGrow();
    }

    [MessageHandler]
    static void Processergs2c_remove_pet(gs2c_remove_pet message) => instance.Del(message.id);
}
