namespace Willowgate;

/// <summary>A script window for an NPC dialogue. The world stays visible unless the script says otherwise. It overrides what `LuaUIPanel`
/// does, in the same way: with another base class it cannot inherit that.</summary>
public sealed class LuaUINpc : UINpc
{
    protected override string Template => Owner.Name;

    [Own] WindowScript Script => field ??= new(this);

    protected override void OnStart()
    {
        Script.OnStart();
        base.OnStart();
    }

    public override bool IsShield() => Script.TakesWholeScreen ?? false;

    public override void Show()
    {
        if (!Script.TryShow())
            base.Show();
    }

    public override void Hide()
    {
        if (!Script.TryHide())
            base.Hide();
    }

    public override void SetCommand(string Command) => Script.TrySetCommand(Command);

    public override void MeshSetOver()
    {
        if (!Script.TryMeshSetOver())
            base.MeshSetOver();
    }
}
