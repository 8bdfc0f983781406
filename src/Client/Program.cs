namespace Willowgate;

public static class Program
{
    const int ClickSound = 4001;

    static void Main() => Run();

    /// The game from its first to its last frame; another folder than the usual may hold its content.
    public static void Run(string? content = null)
    {
        App.Start(new() { Title = "Willowgate", ContentFolder = content, Assemblies = [typeof(Program).Assembly] });
        LogFile.Start();
        CrashLog.Start();
        Begin();
        App.Run();
        LogFile.Stop();
    }

    /// Sets up the start scene. Later folders fill the seams of earlier ones here.
    internal static void Begin()
    {
        if (HotPatchManager.IsInstalled)
            HotUpdate.Begin();
        else
            _ = WindowPictures.Keep();
        Configure.LoadConfigure();
        _ = UIRootInstrance.instance;
        IStage.Current = new WindowStage();
        SynthesisDefManager.Missing = UIHelper.ShowMissing;
        EventDeleManager.instance.player_data += static _ => RedDotManager.instance.PlayerDataChanged();
        LoginRoad.Begin();
        MapScenes.Begin();
        HeroStages.Register();
        SceneHelper.At(Stage.Close, DropUnused);
        UIBind.Register();
        Road.Known += IdleExperience.SetPaodianExp;
        IRoleFigure.Current = new RoleFigures();
        Button.AnyClicked = static _ => AudioPlayHelper.PlaySFX(ClickSound);
        var start = new SceneObject("Start");
        start.Add<GameStart>();
        start.Add<MainSendHeart>();
        start.Add<WinMain>();
    }

    /// What only the old map needed.
    static void DropUnused()
    {
        ObjectManager.instance.ClearCache();
        ResourceManager.instance.ClearCache();
        ResourceSystem.DelResource();
        Assets.ReleaseUnused();
    }
}
