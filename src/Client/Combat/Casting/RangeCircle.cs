namespace Willowgate;

/// <summary>A circle around the hero that shows how far he reaches. There is one at a time.</summary>
public sealed class RangeCircle : ParticleSystemBase
{
    const float FlashSeconds = 1.5f;

    static RangeCircle? s_shown;

    internal static void Register()
    {
        var events = GameEntry.Event.CommonEvent;
        events.AddEventListener((int)CommonEventEnum.ReadySkillLockRelease,
            static slot => Show("ChangeSkillRange", ClickCheck.GroundReach(HeroCasts.instance.Reach(Convert.ToInt32(slot, null)))));
        events.AddEventListener((int)CommonEventEnum.CloseSkillLockRelease, static _ => s_shown?.Remove());
    }

    /// <summary>Shows for a moment that no target is near. Without a number of cells it takes the reach of the plain attack.</summary>
    public static void Flash(bool forPlayers, int cells = 0)
    {
        if (HeroCasts.instance.WaitingSlot == 0)
            Show(forPlayers ? "ChangePlayerRange" : "ChangeMonsterRange", cells > 0 ? cells : HeroCasts.instance.Reach(0))
                ?.AutoRemoveByTime(FlashSeconds);
    }

    static RangeCircle? Show(string name, int cells)
    {
        s_shown?.Remove();
        s_shown = EffectManager.instance.Play<RangeCircle>(name);
        float across = cells * 2 + 1;
        s_shown?.Owner.Scale = new(across * Define.MapGridX, 1, across * Define.MapGridZ);
        s_shown?.Move();
        return s_shown;
    }

    protected override void Move() => Owner.Position = MainCharacter.instance?.Owner.Position ?? default;

    protected override void OnRemoved()
    {
        if (s_shown == this)
            s_shown = null;
    }
}
