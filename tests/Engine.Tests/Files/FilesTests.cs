using System.Text;

namespace Engine.Tests.FilesAndHttp;

public sealed class FilesTests : Headless
{
    string At(string name) => Path.GetFullPath(name, Folder);

    [Theory]
    [InlineData("maps/a.png", true)]
    [InlineData("maps/../a.png", true)]
    [InlineData("../a.png", false)]
    [InlineData("maps/../../a.png", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("c:\\a.png", false)]
    [InlineData("", false)]
    public void An_untrusted_name_cannot_escape_its_folder(string name, bool allowed) =>
        Assert.Equal(allowed, Files.Inside(Folder, name)?.StartsWith(Folder + Path.DirectorySeparatorChar) == true);

    [Fact]
    public void The_last_of_many_writes_wins_and_leaves_no_temporary_file()
    {
        string file = At("deep/saved");
        Task[] writes = [.. Enumerable.Range(0, 50).Select(i => Files.WriteAsync(file, Encoding.UTF8.GetBytes($"{i}")))];
        Assert.True(App.RunUntil(() => writes.All(write => write.IsCompleted), 600));
        Assert.Equal("49", Encoding.UTF8.GetString(Files.Read(file)!));
        Assert.Equal([file], Files.List(Folder, whole: true));
    }

    [Fact]
    public void A_write_that_fails_keeps_the_old_file_and_says_so()
    {
        Directory.CreateDirectory(At("folder/inside"));
        Assert.False(Files.Write(At("folder"), [1]));
        Assert.Equal([At("folder")], Directory.GetFileSystemEntries(Folder));
        Assert.Null(Files.Read(At("nowhere")));
    }

    /// <summary>The rights to the data folder may be missing. Here a folder bars the way, which fails alike.</summary>
    [Fact]
    public void A_picture_that_may_not_be_written_does_not_end_the_game()
    {
        Screen.Capture(Folder);
        App.Step();
        Assert.Single(Errors);
        Errors.Clear();
    }

    /// <summary>As a virus scanner does that looks at each new file. Here a folder bars the way.</summary>
    [Fact]
    public void A_file_that_is_held_for_a_moment_is_written_after_that()
    {
        Directory.CreateDirectory(At("prefs.json"));
        Task<bool> write = Files.WriteAsync(At("prefs.json"), [1]);
        Thread.Sleep(700);
        Assert.False(write.IsCompleted);
        Directory.Delete(At("prefs.json"));
        Assert.True(App.RunUntil(() => write.IsCompleted, 600));
        Assert.Equal([1], Files.Read(At("prefs.json")));
    }

    [Fact]
    public void Settings_survive_a_restart()
    {
        Prefs.Set("name", "小明");
        Prefs.Set("volume", -7);
        Prefs.Set("gone", "x");
        Prefs.Delete("gone");
        Files.Close();
        Assert.Equal(("小明", -7, false, 0), (Prefs.Text("name"), Prefs.Int("volume"), Prefs.Has("gone"), Prefs.Int("name")));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(int.MaxValue)]
    public void Settings_are_saved_automatically_also_while_they_change(int changes)
    {
        const int IntervalMilliseconds = 50, LongestMilliseconds = 20_000;
        for (int time = 0; time < LongestMilliseconds && !Files.Exists(At("prefs.json")); time += IntervalMilliseconds)
        {
            if (changes-- > 0)
                Prefs.Set("volume", time);
            Thread.Sleep(IntervalMilliseconds);
        }
        Assert.True(Files.Exists(At("prefs.json")));
    }

    [Theory]
    [InlineData("prefs.json")]
    [InlineData("secrets")]
    public void A_corrupt_store_is_set_aside_and_recreated(string name)
    {
        File.WriteAllText(At(name), "{ not what was written");
        Assert.False(Prefs.Has("name"));
        Assert.Null(Secrets.Get("name"));
        Assert.Equal("{ not what was written", File.ReadAllText(At($"{name}.broken")));
        Assert.Single(Errors);
        Errors.Clear();
    }

    [Fact]
    public void Secrets_are_encrypted_on_disk_and_only_the_user_can_read_their_key()
    {
        Secrets.Set("password", "open sesame");
        Files.Close();
        Assert.Equal("open sesame", Secrets.Get("password"));
        foreach (string file in Files.List(Folder))
        {
            Assert.DoesNotContain("sesame", Encoding.Latin1.GetString(File.ReadAllBytes(file)));
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }
        Secrets.Delete("password");
        Files.Close();
        Assert.Null(Secrets.Get("password"));
    }

    [Fact]
    public void The_device_id_is_stable()
    {
        string id = Device.Id;
        Files.Close();
        Assert.Equal(id, Device.Id);
        Assert.True(id.Length >= 32);
    }

    [Fact]
    public void Equal_lines_are_written_once_and_then_counted()
    {
        List<string> lines = [];
        void Note(LogKind kind, string text, string stack) => lines.Add(text);
        Log.Written += Note;
        for (int i = 0; i < 100; i++)
            Log.Warn("It rains");
        Log.Warn("It snows");
        Assert.Equal(["It rains", "It snows"], lines);
        Log.FlushRepeats();
        Log.Written -= Note;
        Assert.Equal("It rains (99 more)", lines[^1]);
    }

    [Theory]
    [InlineData("prefs.json")]
    [InlineData("secrets")]
    [InlineData("secrets.key")]
    public void A_store_that_cannot_be_read_once_is_not_overwritten(string name)
    {
        Save("old");
        using (File.Open(At(name), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.False(Files.CanSave);
            Save("new");
        }
        Assert.True(Files.CanSave);
        Assert.Equal(("old", "old"), (Prefs.Text("old"), Secrets.Get("old")));

        static void Save(string text)
        {
            Prefs.Set(text, text);
            Secrets.Set(text, text);
            Files.Close();
        }
    }

    [Fact]
    public void A_setting_whose_save_failed_is_saved_with_the_next()
    {
        Prefs.Set("old", 1);
        Files.Close();
        using (File.Open(At("prefs.lock"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Prefs.Set("first", 2);
            Prefs.Save();
        }
        Prefs.Set("second", 3);
        Files.Close();
        Assert.Equal((1, 2, 3), (Prefs.Int("old"), Prefs.Int("first"), Prefs.Int("second")));
    }

    [Fact]
    public void A_bad_key_is_set_aside_with_its_secrets()
    {
        Secrets.Set("password", "old");
        Files.Close();
        byte[] encrypted = File.ReadAllBytes(At("secrets"));
        File.WriteAllBytes(At("secrets.key"), [1, 2, 3]);

        Secrets.Set("password", "new");
        Files.Close();

        Assert.Equal("new", Secrets.Get("password"));
        Assert.Equal(encrypted, File.ReadAllBytes(At("secrets.broken")));
        Assert.Equal([1, 2, 3], File.ReadAllBytes(At("secrets.key.broken")));
        Errors.Clear();
    }

    [Fact]
    public void A_null_setting_is_an_absent_one()
    {
        File.WriteAllText(At("prefs.json"), """{ "list": null, "name": "x" }""");
        Assert.Equal(("", false, "x"), (Prefs.Text("list"), Prefs.Has("list"), Prefs.Text("name")));
    }

    [Fact]
    public void Half_written_files_of_a_killed_run_are_removed_at_the_start()
    {
        Files.Close();
        string[] names = [$"secrets.{Guid.NewGuid():N}", $"bundle.{Guid.NewGuid():N}.new.temp"];
        foreach (string name in names)
        {
            File.WriteAllText(At(name), "");
            File.SetLastWriteTimeUtc(At(name), DateTime.UtcNow.AddMinutes(-1));
        }
        Files.Start(new() { DataFolder = Folder });
        Files.Close();
        Assert.Equal([At(names[1])], Files.List(Folder));
    }

    [Fact]
    public void Without_a_data_folder_the_game_starts_and_knows_that_it_cannot_save()
    {
        File.WriteAllText(At("file"), "");
        Files.Start(new() { DataFolder = At("file/data") });
        Assert.False(Files.CanSave);
        Assert.True(Files.Write(Path.Combine(Files.Data, "any"), [1]));
        Files.Close();
        Directory.Delete(Files.Data, recursive: true);
    }

    /// <summary>Not even an administrator can put a file there.</summary>
    [Fact]
    public void A_data_folder_that_takes_no_file_is_noticed()
    {
        const string ReadOnly = "/proc/sysvipc";
        if (!Directory.Exists(ReadOnly))
            return;
        Files.Start(new() { DataFolder = ReadOnly });
        Assert.False(Files.CanSave);
        Files.Close();
    }
}
