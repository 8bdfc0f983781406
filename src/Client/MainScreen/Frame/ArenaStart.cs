namespace Willowgate;

/// <summary>Counts 3, 2, 1 before each fight in the arena, and before a revival by the ring.</summary>
public sealed class ArenaStart : Component
{
    const int Seconds = 3, Sound = 4015;

    [Field] Label number = null!;
    [Field] Tween pulse = null!;

    Countdown _countdown = null!;

    protected override void OnCreated()
    {
        _countdown = new(this, ShowNumber, BeginFight);
        ListenAlways(UIEventEnum.TopButtonsShown, ArenaTopRightTimeOut);
    }

    void ArenaTopRightTimeOut(bool areButtonsShown, bool isFight)
    {
        if (areButtonsShown || !isFight)
            return;
        if (!Owner.ActiveInScene)
            UIManager.instance.CloseAllUI();
        AudioPlayHelper.PlaySFX(Sound);
        _countdown.Begin(Seconds);
    }

    void ShowNumber(int left)
    {
        (number.Owner.Active, number.Text) = (left > 0, $"{left}");
        pulse.ToStart();
        pulse.Play();
    }

    static void BeginFight()
    {
        if (IMapRules.Current.Type == Map_Type.FightLand)
            UArenaData.instance.BeginFight();
    }
}
