namespace Willowgate.Tests.Apps;

/// <summary>A separate program for the tests that need more than one game.</summary>
static class Saver
{
    public const string Switch = "--save", AccountSwitch = "--add-account";

    /// <summary>Starts, and adds an account when told to. Prints the guest's password, which exists only in the shared files.</summary>
    public static int AddAccount(string folder, string name)
    {
        App.Start(new() { Headless = true, DataFolder = folder, Assemblies = [typeof(Game).Assembly] });
        var saved = LocallySaveFile.instance;
        saved.Load();
        Console.WriteLine(saved.GetNameList().Count);
        Console.ReadLine();
        saved.GetAcc(name).MPassword = $"secret of {name}";
        saved.Save();
        Console.WriteLine(Secrets.GetOrAdd("guest", () => $"made by {name}"));
        Console.ReadLine();
        App.Reset();
        return 0;
    }

    /// <summary>Saves settings in a loop, until it is killed.</summary>
    public static int Run(string folder)
    {
        App.Start(new() { Headless = true, DataFolder = folder, Assemblies = [typeof(Game).Assembly] });
        var saved = LocallySaveFile.instance;
        saved.Load();
        for (int round = 0; ; round++)
        {
            foreach (string name in (string[])["a", "b", "c", "d", "e"])
                saved.GetAcc(name).Set(Settings.SfxVolume, round % 100 / 100f);
            saved.Save();
            Prefs.Save();
            if (round == 0)
                Console.WriteLine("saving");
        }
    }
}
