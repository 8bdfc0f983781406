namespace Willowgate;

/// The ring under whoever is selected. Bosses have one of their own.
static class TargetRing
{
    const string Ring = "xuanzhong_red";
    const int LastWithout = 5;

    static readonly EffectPlace s_onGround = new(Space.Raise(default, 0.1f), default);
    static SceneObject? s_ring;

    public static void Register() => EventDeleManager.instance.characterControllerEvent += Show;

    static void Show(MessageCharacterController? target)
    {
        s_ring.Live()?.Destroy();
        bool isBoss = target is MonsterBase && MonsterPropertyDefManager.GetDataByID(target.m_info.m_configID) is { m_monster_type: > LastWithout };
        s_ring = target is null || isBoss ? null : IUnitEffects.Current.On(target.Owner, Ring, s_onGround, once: false);
    }
}
