namespace Willowgate;

/// A window whose behaviour comes from the script table of its name. It takes the whole screen unless the script says otherwise.
/// What the script does not do, or does without returning true, the window does as any other.
public class LuaUIPanel : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    LuaUIProxy? _proxy;

    internal static WindowAttribute Row { get; } = new() { FullScreen = true };

    protected override string Template => Owner.Name;

    /// What holds when the script says nothing of it.
    protected virtual bool IsShieldByItself => true;
    protected virtual void HideByItself() => base.Hide();

    /// The manager asks whether it takes the whole screen before the window first runs.
    protected override void OnCreated()
    {
        base.OnCreated();
        _proxy = new(Owner.Name, this, "Start", nameof(Show), nameof(Hide), nameof(IsShield), nameof(SetCommand), nameof(MeshSetOver));
    }

    protected override void OnStart()
    {
        _proxy!.Call("Start");
        base.OnStart();
    }

    public override bool IsShield() => _proxy?.Has(nameof(IsShield)) == true ? _proxy.Call(nameof(IsShield)) : IsShieldByItself;

    public override void Show()
    {
        if (_proxy?.Call(nameof(Show)) != true)
            base.Show();
    }

    public override void Hide()
    {
        if (_proxy?.Call(nameof(Hide)) != true)
            HideByItself();
    }

    public override void SetCommand(string Command)
    {
        if (_proxy?.Call(nameof(SetCommand), Command) != true)
            base.SetCommand(Command);
    }

    public override void MeshSetOver()
    {
        if (_proxy?.Call(nameof(MeshSetOver)) != true)
            base.MeshSetOver();
    }
}
