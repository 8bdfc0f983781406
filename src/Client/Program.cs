namespace Willowgate;

public static class Program
{
    static void Main() => Run();

    /// <summary>Runs the game until it quits, optionally with another content folder.</summary>
    public static void Run(string? content = null)
    {
        App.Start(new() { Title = "Willowgate", ContentFolder = content, Assemblies = [typeof(Program).Assembly] });
        LogFile.Start();
        CrashLog.Start();
        Begin();
        App.Run();
        Debuger.instance.Stop();
        LogFile.Stop();
    }

    /// <summary>Sets up the start scene.</summary>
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
