namespace Willowgate;

/// <summary>The battery, the local clock and the quality of the connection.</summary>
public sealed class BatteryTimePing : Component
{
    const float BatterySeconds = 300;

    /// <summary>A bar is lost for each so many milliseconds of the round trip.</summary>
    const int MillisecondsPerBar = 80;

    static readonly Vector4 s_red = new(1, 0, 0, 1), s_yellow = new(1, 0.92f, 0.016f, 1), s_green = new(0, 1, 0, 1);

    [Field] Label m_timer = null!;
    [Field] Sprite m_battery = null!;
    [Field] List<Sprite> sprite_pings = [];

    Drawn<int> _minute;

    /// <summary>A device without a battery shows a full one.</summary>
    internal static int Percent => Device.Battery is >= 0 and var level ? (int)(level * 100) : 100;

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.PingChanged, SetPing_Show);
        UpdateTimer();
        UpdataBattery();
        Every(1, 1, UpdateTimer, real: true);
        Every(BatterySeconds, BatterySeconds, UpdataBattery, real: true);
    }

    void UpdateTimer()
    {
        var now = DateTime.Now;
        if (_minute.Update(now.Hour * 60 + now.Minute))
            m_timer.Text = $"{now.Hour:00}:{now.Minute:00}";
    }

    void UpdataBattery() => m_battery.Fill = Percent * 0.01f;

    void SetPing_Show(long ping)
    {
        long bars = Math.Max(sprite_pings.Count - ping / MillisecondsPerBar, 1);
        for (int i = 0; i < sprite_pings.Count; i++)
        {
            sprite_pings[i].Owner.Active = i < bars;
            sprite_pings[i].Color = bars switch { 1 => s_red, 2 => s_yellow, _ => s_green };
        }
    }
}
