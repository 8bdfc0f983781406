namespace Willowgate;

/// The splash shows how far the start has come; `WinMain` runs its steps.
public sealed class GS_Init() : GameState(Init)
{
    public override void Enter(GameStateData data)
    {
        base.Enter(data);
        if (Camera.Main is { } camera)
            camera.Owner.Active = false;
        UISplash.Show();
        UISplash.Current?.SetPre(0, "初始化模块");
    }

    /// Tells the player if the network is gone.
    public override void Release(GameStateData data) => NetworkCheck.instance.InternetReachability();
}
