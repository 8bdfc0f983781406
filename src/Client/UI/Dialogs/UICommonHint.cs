namespace Willowgate;

/// <summary>The one dialog for questions and failures. Features ask by `IStage.Confirm`; whoever opens it himself shows a `Hint` next, each
/// of whose buttons closes it by its action.</summary>
[Window(Band = WindowBand.Dialog)]
public sealed partial class UICommonHint : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    public const string Name = nameof(UICommonHint);

    internal CommonHint? Content => m_meshController?.Owner.Below<CommonHint>();

    public override void Show()
    {
        StopCountdowns();
        base.Show();
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Zhaoji, false);
    }

    public override void Hide()
    {
        base.Hide();
        StopCountdowns();
    }

    static void StopCountdowns() => Hint.Current.TipsEnd = Hint.Current.RightEnd = 0;
}
