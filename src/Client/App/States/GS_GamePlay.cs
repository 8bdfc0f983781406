namespace Willowgate;

/// <summary>The player is in the world. The first requests are sent once the hero is on the map.</summary>
public sealed class GS_GamePlay() : GameState(GamePlay)
{
    public override void Enter(GameStateData data)
    {
        base.Enter(data);
        SceneEventManager.instance.AddEvent(SceneEventEnum.SceneChangeOver, Loadcomplete);
        IScenes.Current.EnterWorld();
    }

    public override void Release(GameStateData data) => StopWaiting();

    void Loadcomplete()
    {
        StopWaiting();
        GatewayClient.Inst.Send(new c2gs_get_shop_items());
        GatewayClient.Inst.Send(new c2gs_get_rushval_list());
        GatewayClient.Inst.Send(new c2gs_open_skill());
        GatewayClient.Inst.Send(new c2gs_get_lines());
        Game.RaiseWorldEntered();
        ILoginFlow.Current?.WorldLoaded();
    }

    void StopWaiting() => SceneEventManager.instance.RemoveEvent(SceneEventEnum.SceneChangeOver, Loadcomplete);
}
