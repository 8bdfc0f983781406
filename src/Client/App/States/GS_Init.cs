namespace Willowgate;

/// <summary>The splash shows how far the start has come; `WinMain` runs its steps.</summary>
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

    /// <summary>Tells the player if the network is gone.</summary>
    public override void Release(GameStateData data) => NetworkCheck.instance.InternetReachability();
}
