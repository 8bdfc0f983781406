namespace Willowgate.Tests.StartUp;

/// A separate program for the test that kills it: saves settings in a loop.
static class Saver
{
    public const string Switch = "--save";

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
