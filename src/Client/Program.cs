namespace Willowgate;

public static class Program
{
    static void Main() => Run();

    /// The game from its first to its last frame.
    public static void Run()
    {
        App.Start(new() { Title = "Willowgate", Assemblies = [typeof(Program).Assembly] });
        LogFile.Start();
        CrashLog.Start();
        Begin();
        App.Run();
        LogFile.Stop();
    }

    /// Sets up the start scene. Later folders fill the seams of earlier ones here.
    internal static void Begin()
    {
        Configure.LoadConfigure();
        _ = UIRootInstrance.instance;
        IStage.Current = new WindowStage();
        _ = WindowPictures.Keep();
        SynthesisDefManager.Missing = UIHelper.TellMissing;
        EventDeleManager.instance.player_data += static _ => RedDotManager.instance.PlayerDataChanged();
        LoginRoad.Begin();
        MapScenes.Begin();
        HeroStages.Register();
        UIBind.Register();
        var start = new SceneObject("Start");
        start.Add<GameStart>();
        start.Add<MainSendHeart>();
        start.Add<WinMain>();
    }
}
