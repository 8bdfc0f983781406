namespace Willowgate;

/// The ring under whoever is selected. Bosses have one of their own.
static class TargetRing
{
    const string Ring = "xuanzhong_red";

    static readonly EffectPlace s_onGround = new(Space.Raise(default, 0.1f), default);
    static SceneObject? s_ring;

    public static void Register() => EventDeleManager.instance.characterControllerEvent += Show;

    static void Show(MessageCharacterController? target)
    {
        s_ring.Live()?.Destroy();
        s_ring = target is null || (target is MonsterBase && MonsterBase.IsBoss(target.m_info))
            ? null
            : IUnitEffects.Current.On(target.Owner, Ring, s_onGround, once: false);
    }
}
