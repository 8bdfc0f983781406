using System.Diagnostics;

namespace Willowgate.Gallery;

/// <summary>The server's crowd, of whom some cast once a second at its monsters, and talk in the world channel.</summary>
sealed class CrowdFight
{
    const int Rate = 60, Crowd = 200, Fighters = 30, ChatLinesASecond = 5;

    readonly Driver _game;
    readonly Casts _casts;
    int _lines;

    public CrowdFight(Driver game)
    {
        _game = game;
        Screen.Drawn = false;
        // The visibility cap must hide nobody.
        LocallySaveFile.instance.ScreenNumLevel = Crowd;
        game.Command($"crowd {Crowd}");
        game.Wait(3);
        long[] monsters = [.. MonsterManager.instance.All.Select(monster => monster.m_info.m_ID)];
        _casts = new([.. PlayerManager.instance.All.TakeLast(Fighters).Select((player, i) => (player.m_info.m_ID, i % 3 + 1, monsters[i]))]);
        // Effects are loaded and pools filled.
        Play(3 * Rate);
        Screen.Drawn = true;
    }

    /// <summary>The milliseconds of each frame.</summary>
    public List<double> Play(int frames) => Bench.Frames(_game, frames, frame =>
    {
        if (frame % (Rate / Fighters) == 0)
            Send(_casts.Next());
        if (frame % (Rate / ChatLinesASecond) == 0)
            Send(NextLine());
    });

    /// <summary>The game's own loop on the real clock, frame after frame as fast as they come; then the game has ended. The
    /// milliseconds from each frame to the next.</summary>
    public List<double> PlayToTheEnd(double seconds)
    {
        List<double> times = [];
        long begun = Stopwatch.GetTimestamp(), last = begun;
        int casts = 0, lines = 0;
        void Note()
        {
            long now = Stopwatch.GetTimestamp();
            times.Add(Stopwatch.GetElapsedTime(last, now).TotalMilliseconds);
            last = now;
            double passed = Stopwatch.GetElapsedTime(begun, now).TotalSeconds;
            if (passed * Fighters > casts)
                SendLater(_casts.Next(), ref casts);
            if (passed * ChatLinesASecond > lines)
                SendLater([NextLine()], ref lines);
            if (passed > seconds)
                App.Quit();
            else
                MainThread.Post(Note);
        }
        Clock.TargetRate = 1000;
        MainThread.Post(Note);
        App.Run();
        return times;
    }

    /// <summary>The frame does not wait for the server.</summary>
    void SendLater(IMessage[] messages, ref int count)
    {
        count++;
        Task.Run(() => Send(messages));
    }

    gs2c_chat NextLine() => new()
    {
        channel_id = (int)ChatChannel_Type.World, sender_id = 7000 + _lines % Fighters, sender_name = $"行者{_lines % Fighters}", level = 30, career = 1,
        msg = $"东门外有狼群，还差 {++_lines} 个人，一起去吗？",
    };

    /// <summary>They are handled in the next frame, which is measured.</summary>
    void Send(params IMessage[] messages)
    {
        var session = _game.Session;
        _game.Server.Invoke(() => Array.ForEach(messages, session.Send));
    }
}
