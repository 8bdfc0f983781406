namespace Willowgate;

/// <summary>Shows a change of power above all windows.</summary>
[Window(Template = Name, Band = WindowBand.Notice, Keep = true)]
public sealed class UIFightingChange : UIPanelBase<FightingChange, UIDataInfoBase>
{
    public const string Name = "FightingChange";

    int mCurrent, mOld;

    public void ShowFighting(int current, int old)
    {
        (mCurrent, mOld) = (current, old);
        m_meshController?.ShowFight(current, old);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        ShowFighting(mCurrent, mOld);
    }
}

/// <summary>Rolls the number from the old power to the new one, holds it, and closes its window.</summary>
public sealed class FightingChange : UIPanelControl
{
    const int Steps = 15;
    const float StepSeconds = 0.1f, HoldSeconds = 1.1f;

    [Field] Label mFight = null!, mAdd = null!;
    [Field] SceneObject loss = null!;
    [Field] Vector4 gainColor = Vector4.One, lossColor = Vector4.One;

    public void ShowFight(int current, int old)
    {
        CancelCalls();
        long change = (long)current - old;
        (mFight.Text, mAdd.Text, mAdd.Color) =
            ($"{old}", $"{(change > 0 ? "+" : "-")}{Math.Abs(change)}", change > 0 ? gainColor : lossColor);
        loss.Active = change < 0;
        int step = 0;
        Every(StepSeconds, StepSeconds, () =>
        {
            mFight.Text = $"{old + change * ++step / Steps}";
            if (step < Steps)
                return;
            CancelCalls();
            After(HoldSeconds, CloseUI);
        });
    }
}
