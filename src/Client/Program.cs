namespace Willowgate;

public static class Program
{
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

    /// Sets up the start scene.
    internal static void Begin()
    {
        Precompiler.Start(typeof(Program).Assembly, typeof(GameTables).Assembly, typeof(IMessage).Assembly);
        if (HotPatchManager.IsInstalled)
            HotUpdate.Begin();
        else
            _ = WindowPictures.Keep();
        Configure.LoadConfigure();
        Features.RegisterAll();
        var start = new SceneObject("Start");
        start.Add<GameStart>();
        start.Add<MainSendHeart>();
        start.Add<WinMain>();
    }
}
