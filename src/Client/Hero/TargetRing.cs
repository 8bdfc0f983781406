namespace Willowgate;

/// The rings on the ground: green under the hero, gold under a selected NPC, red under any other target. Bosses bring their own.
static class TargetRing
{
    const string TargetEffect = "xuanzhong_red", NpcEffect = "xuanzhong_gold", OwnEffect = "xuanzhong_green";

    static readonly EffectPlace s_onGround = new(Space.Raise(default, 0.1f), default);
    static SceneObject? s_ring;

    public static void Register() => EventDeleManager.instance.characterControllerEvent += Show;

    public static void ShowOwn(MainCharacterController hero) => IUnitEffects.Current.On(hero.Owner, OwnEffect, s_onGround, once: false);

    static void Show(MessageCharacterController? target)
    {
        s_ring.Live()?.Destroy();
        s_ring = target is null || (target is MonsterBase && MonsterBase.IsBoss(target.m_info))
            ? null
            : IUnitEffects.Current.On(target.Owner, target is NPCBase ? NpcEffect : TargetEffect, s_onGround, once: false);
    }
}
