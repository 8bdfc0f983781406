using static Willowgate.CommonEnum;

namespace Willowgate;

/// <summary>A panel in the task area that shows `ActivityMapState`.</summary>
public abstract class ActivityMapPanel : Component
{
    protected static ActivityMapState State => ActivityMapState.instance;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ActivityMapStateChanged, Draw);
        Draw();
        this.AskWhileShown(Request);
    }

    protected abstract void Draw();

    /// <summary>Asks the server for what the panel shows.</summary>
    protected abstract void Request();
}

/// <summary>The panel of the trial (score, count, trial button) or of the castle (holder, countdown).</summary>
public sealed class UITaotuoshilian : ActivityMapPanel
{
    [Field] Label scoreLab = null!, restNumber = null!;

    /// <summary>The castle's template has none.</summary>
    [Field] SceneObject? shilianBtn = null;

    Drawn<long> _secondsLeft;

    bool IsCastle => shilianBtn is null;

    public void ClickShilian() => NpcOperations.Send(NpcOperation.FinishTrial);

    protected override void Request()
    {
        if (!IsCastle || IMapRules.Current.Type != Map_Type.Castle)
            return;
        NpcOperations.Send(NpcOperation.AskCastleCountdown);
        NpcOperations.Send(NpcOperation.AskCastleHolder);
    }

    protected override void OnFrame()
    {
        if (IsCastle && State.Countdown is { } countdown && _secondsLeft.Update(countdown.restSeconds))
            Draw();
    }

    protected override void Draw()
    {
        if (IsCastle)
        {
            scoreLab.Text = State.Holder.Length > 0 ? State.Holder : "无行会占领";
            restNumber.Text = State.Countdown is { restSeconds: > 0 } countdown ? countdown.GetTimeString() : "00:00";
            return;
        }
        (scoreLab.Text, restNumber.Text) = ($"{State.TrialScore}", $"{State.TrialCount}");
        shilianBtn!.Active = State.CanFinishTrial;
    }
}

/// <summary>The three rewards of a hunt, grey until they are earned, with the boss's owner and the players left.</summary>
public sealed class ActivityRewardInfo : ActivityMapPanel
{
    /// <summary>For the owner, the fighter and the participant.</summary>
    [Field] List<ItemCell> items = [];
    [Field] Label restPlayerCount = null!, guishuName = null!;

    protected override void Request()
    {
        if (IMapRules.Current.Type == Map_Type.RewardMap)
            NpcOperations.Send(NpcOperation.AskPlayersLeft);
    }

    protected override void Draw()
    {
        var rewards = PropData.Parse(Helpers.globalVariable?.m_world_boss_rand_rward ?? "");
        for (int i = 0; i < items.Count; i++)
        {
            items[i].Show(rewards.ElementAtOrDefault(i) ?? new PropData());
            items[i].IsGrey = !State.Earned.ElementAtOrDefault(i);
        }
        restPlayerCount.Text = $"{State.PlayersLeft}";
        guishuName.Text = State.OwnerName.Length > 0 ? State.OwnerName : "暂无";
    }
}
