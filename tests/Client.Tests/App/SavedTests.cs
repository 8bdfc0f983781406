using System.Diagnostics;

namespace Willowgate.Tests.Apps;

public sealed class SavedTests : ClientTest
{
    readonly List<string> _told = [];

    /// <summary>The events that a setting raises besides `Changed`, on any bus; for a graphics preset also those of the settings that it changes.</summary>
    static readonly Dictionary<string, string> s_events = new()
    {
        ["ShieldingPlayer"] = "60001", ["ShieldingTitle"] = "21021", ["ShowPlayerName"] = "21022", ["ShowMonsterName"] = "21023", ["ShowLev"] = "21024",
        ["ShowHp"] = "21025", ["IsCloseOtherPlayerShadow"] = "21043", ["ScreenDefinition"] = "21044 21022 21023 21021 21025 21043",
        ["Me2D"] = "25003 25002", ["MeOtherRole2D"] = "25003 25001", ["MeAllRole2D"] = "25003 25001 25002",
        ["ScreenNumLevel"] = "ShowPlayerTypeChange", ["SeeWings"] = "See_Wings",
    };

    static LocallySaveFile Saved => LocallySaveFile.instance;

    [Fact]
    public void Every_setting_is_restored_and_raises_its_events_when_set()
    {
        Load();
        Saved.GetAcc("云;m_Version");
        LocallySaveFile.Changed += _told.Add;
        List<string> raised = [];
        foreach (int id in (int[])[60001, 60002, 25001, 25002, 25003])
            UIEventManager.instance.ByNumber.AddEvent(id, () => raised.Add($"{id}"));
        EventDeleManager.instance.uiEventEnum = id => raised.Add($"{id}");
        SceneEventManager.instance.AddEvent(SceneEventEnum.ShowPlayerTypeChange, () => raised.Add("ShowPlayerTypeChange"));
        GEM.instance.AddEvent<bool>(GameEventEnum.See_Wings, _ => raised.Add("See_Wings"));
        var properties = Settings.All.Where(setting => typeof(LocallySaveFile).GetProperty(setting.Name) is { CanWrite: true } && setting != Settings.Password)
            .ToDictionary(setting => typeof(LocallySaveFile).GetProperty(setting.Name)!, setting => Other(setting.Preset));

        foreach (var (property, value) in properties)
        {
            raised.Clear();
            property.SetValue(Saved, value);
            Assert.Equal(value, property.GetValue(Saved));
            Assert.Equal(property.Name, _told[^1]);
            Assert.Equal(s_events.GetValueOrDefault(property.Name, ""), string.Join(' ', raised));
        }
        // The graphics preset has changed other settings; each is set once more.
        foreach (var (property, value) in properties.Where(pair => pair.Key.Name != nameof(Settings.ScreenDefinition)))
            property.SetValue(Saved, value);
        Saved.Save();
        Load();

        Assert.All(properties, pair => Assert.Equal(pair.Value, pair.Key.GetValue(Saved)));
        Assert.True(properties.Count > 50);
    }

    [Theory]
    [InlineData(1, "ShowPlayerName ShieldingTitle ShieldingMonster ShieldingEffect IsCloseOtherPlayerShadow IsOpenSimplePlayer IsHidePlayerWing")]
    [InlineData(2, "ShowPlayerName ShieldingTitle ShowHp ShieldingMonster ShieldingEffect ShowPet ShowHuDhp IsCloseOtherPlayerShadow IsHidePlayerWing")]
    [InlineData(3, "ShowPlayerName ShowMonsterName ShowHp ShowPet ShowHuDhp")]
    public void A_graphics_preset_applies_its_settings(int level, string on)
    {
        Load();
        Saved.GetAcc("a").Set(Settings.ScreenDefinition, 0);
        List<int> shown = [];
        EventDeleManager.instance.uiEventEnum += shown.Add;
        Saved.ScreenDefinition = level;
        Saved.ScreenDefinition = level;
        EventDeleManager.instance.uiEventEnum = null;

        Assert.Equal(on, string.Join(' ', Settings.Displays.Where(row => Saved.CurAccountData!.Get(row.Setting)).Select(row => row.Setting.Name)));
        Assert.Single(shown, UIEventEnum.ScreenDefinition);
        Assert.Contains(UIEventEnum.TitleShow, shown);
    }

    [Fact]
    public void A_damaged_account_does_not_affect_the_others_and_its_record_is_kept()
    {
        AllowErrors("account 2 cannot be read");
        // Data saved by an older version.
        Write(("m_Version", "0.7.0"), ("accList", "a;b;c"), ("SystemData", """{"m_resvec":0,"m_seleteAcc":"c"}"""),
            ("a", """{"showHp":"false","m_sfxVolume":"loud","m_mapScale":"NaN"}"""), ("b", """{"showHp": damaged"""), ("c", """{"m_password":"geheim12"}"""));
        Load();

        Assert.Equal(["a", "c"], Saved.GetNameList());
        Assert.Equal("geheim12", Saved.Password);
        Assert.False(Saved.AccList[0].Get(Settings.ShowHp));
        Assert.Equal((0.85f, 0.5f), (Saved.AccList[0].Get(Settings.SfxVolume), Saved.AccList[0].Get(Settings.MapScale)));
        Saved.Save();
        Load();
        Assert.Equal("geheim12", Saved.Password);
        Assert.DoesNotContain(Directory.GetFiles(Files.Data, "*", SearchOption.AllDirectories), file => File.ReadAllText(file).Contains("geheim12"));
        Assert.Contains(Directory.GetFiles(Files.Data), file => File.ReadAllText(file).Contains("damaged"));
    }

    [Theory]
    [InlineData("0.6.9", false)]
    [InlineData("", false)]
    [InlineData("0.6.10", true)]
    [InlineData("1.0.0", true)]
    [InlineData("newest", true)]
    public void Data_of_an_older_version_are_removed_once(string version, bool stay)
    {
        Write(("m_Version", version), ("accList", "a"), ("a", "{}"), ("installResult", "3"));
        File.WriteAllText(Path.Combine(Files.Data, "old.dat"), "");
        File.WriteAllText(Define.ModeFilePath, "Dev");
        Load();

        Assert.Equal(stay, Saved.GetNameList().Count == 1);
        Assert.Equal(stay, File.Exists(Path.Combine(Files.Data, "old.dat")));
        Assert.True(File.Exists(Define.ModeFilePath));
        Assert.True(Prefs.Int("installResult") > 0);
        Saved.GetAcc("b");
        Saved.Save();
        Load();
        Assert.Contains("b", Saved.GetNameList());
    }

    [Fact]
    public void Quitting_before_the_data_are_loaded_loses_none()
    {
        Load();
        Saved.GetAcc("a");
        Saved.Save();
        Saved.Destroy();
        Saved.Save();
        Load();

        Assert.Equal(["a"], Saved.GetNameList());
    }

    /// <summary>The program that is killed is this test's own assembly, which saves in a loop.</summary>
    [Fact]
    public void A_game_killed_while_saving_leaves_valid_settings()
    {
        for (int round = 0; round < 20; round++)
        {
            using var game =
                Process.Start(new ProcessStartInfo("dotnet", [typeof(Saver).Assembly.Location, Saver.Switch, Files.Data]) { RedirectStandardOutput = true })!;
            Assert.Equal("saving", game.StandardOutput.ReadLine());
            Thread.Sleep(round * 3);
            game.Kill();
            game.WaitForExit();
            Restart();
            Load();
            var volumes = Saved.AccList.Select(account => account.Get(Settings.SfxVolume)).ToArray();
            Assert.Equal(5, volumes.Length);
            Assert.Single(volumes.Distinct());
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_games_on_one_data_folder_keep_each_other_s_accounts_and_passwords(bool isUsed)
    {
        Load();
        if (isUsed)
        {
            Saved.GetAcc("old").MPassword = "secret of old";
            Saved.Save();
        }
        string[] names = ["first", "second"];
        App.Reset();
        Process[] games = [.. names.Select(name => Process.Start(new ProcessStartInfo("dotnet",
            [typeof(Saver).Assembly.Location, Saver.AccountSwitch, App.Options.DataFolder!, name])
            { RedirectStandardInput = true, RedirectStandardOutput = true })!)];
        Assert.All(games, game => Assert.Equal(isUsed ? "1" : "0", game.StandardOutput.ReadLine()));
        Array.ForEach(games, static game => game.StandardInput.WriteLine());
        Assert.Single(games.Select(static game => game.StandardOutput.ReadLine()).Distinct());
        Array.ForEach(games, static game => game.StandardInput.WriteLine());
        Array.ForEach(games, static game => game.WaitForExit());

        Load();
        string[] all = isUsed ? ["old", .. names] : names;
        Assert.Equal(all, Saved.GetNameList().Order(StringComparer.Ordinal).OrderBy(static name => name != "old"));
        Assert.All(all, name => Assert.Equal($"secret of {name}", Saved.GetAcc(name).MPassword));
        Assert.DoesNotContain(Files.List(Files.Data), static file => file.Contains(".broken", StringComparison.Ordinal));
    }

    static object Other(object value) => value switch
    {
        bool on => !on,
        int number => number == 3 ? 2 : number + 1,
        float number => number / 2 + 0.125f,
        _ => "7,1;2;|8,",
    };

    void Write(params (string, string)[] values)
    {
        Prefs.DeleteAll();
        foreach (var (key, value) in values)
            Prefs.Set(key, value);
        Prefs.Save();
    }

    void Restart()
    {
        App.Reset();
        App.Start(App.Options);
    }

    /// <summary>Reloads the data, as the next start would.</summary>
    void Load()
    {
        Restart();
        Saved.Destroy();
        Saved.Load();
    }

    [Fact]
    public void A_null_in_the_account_list_loses_no_account()
    {
        Load();
        Saved.GetAcc("a");
        Saved.Save();
        Prefs.Set("accList", """[null, "a"]""");
        Load();
        Assert.Equal(["a"], Saved.GetNameList());
        Assert.False(Prefs.Has("damaged account "));
    }
}
