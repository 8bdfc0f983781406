namespace Willowgate;

/// <summary>The holy pets of the hero. He owns one while he has its buff.</summary>
public sealed class HolyPets : RoleStore<HolyPets>
{
    /// <summary>His holy-pet buffs that run out.</summary>
    readonly HashSet<int> _timed = [];

    gs2c_rank_look? _lookedAt;
    List<Buff> _othersBuffs = [];

    /// <summary>0 sends the pet to rest.</summary>
    public static void Summon(int buff) => QieGe.SendNpcOptMsg(NpcOperation.SummonHolyPet, $"{buff}");

    /// <summary>The shown player's buff of the holy pet with this model; one that does not end comes first.</summary>
    public static Buff? ShownBuffOf(string model) =>
        (LookedAtPlayer.IsShown ? UICharacter.GetOtherPlayerPetBuff() : MainCharacterBuffs.instance.GetBuffList())
        .Where(buff => GraceBaseInfo.Of(buff.m_id)?.resourceName == model).MinBy(buff => buff.m_totalTime > 0);

    /// <summary>Another player's holy-pet buffs. They are made once, so that their time runs on.</summary>
    internal List<Buff> BuffsOf(gs2c_rank_look? player)
    {
        if (player != _lookedAt)
            (_lookedAt, _othersBuffs) = (player, [.. (player?.all_shen ?? []).Select(Buff.From)]);
        return _othersBuffs;
    }

    internal static void Register()
    {
        UIEventEnum.BuffsChanged.Subscribe(static () => instance.NoteExpiry());
        UIEventEnum.Grace_Activate.Subscribe(static (buff, _) =>
        {
            if (GraceBaseInfo.Of(buff) is { } kind && Helpers.PlayerInfo.curBuff <= 0)
                Summon(kind.id);
        });
        GraceManager.instance.IsCellSeeThrough = static (x, z) => MapControl.Instance.IsLucency(x, z);
        UIEventEnum.MapChanged.Subscribe(ShowOwn);
        UIEventEnum.Reconnected.Subscribe(ShowOwn);
    }

    /// <summary>All companions go with the other units.</summary>
    static void ShowOwn()
    {
        if (IHeroUnit.Current.Unit is { } hero)
            GraceManager.instance.Show(hero);
    }

    /// <summary>The pick-up range goes with a pet that has run out, until the server names a new one.</summary>
    void NoteExpiry()
    {
        foreach (var kind in GraceBaseInfo.All)
        {
            var buff = MainCharacterBuffs.instance.GetBuff(kind.id);
            if (buff is { m_totalTime: > 0 })
                _timed.Add(kind.id);
            else if (_timed.Remove(kind.id) && buff is null)
                DropItemManager.instance.pickUpVal = 0;
        }
    }
}
