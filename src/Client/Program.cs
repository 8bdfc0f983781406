namespace Willowgate;

public static class Program
{
    static void Main() => Run();

    /// The game from its first to its last frame.
    public static void Run()
    {
        App.Start(new() { Title = "Willowgate", Assemblies = [typeof(Program).Assembly] });
        App.Run();
    }
}
