namespace Willowgate;

/// <summary>A timed state of a character. A total time of 0 or less means that it does not end. `buff` is a circle on the ground.</summary>
public sealed class Buff(int id, float secondsLeft, float totalSeconds) : IComparable<Buff>
{
    readonly TimeCounter m_timeCounter = new(secondsLeft);

    public int m_id => id;
    public float m_totalTime => totalSeconds;

    /// <summary>Null for an id without a row.</summary>
    public BuffDef? def { get; } = BuffDefManager.GetDataByID(id);

    /// <summary>The strength that the server names, for the description.</summary>
    public string param { get; init; } = "";

    public static Buff From(player_buff_info info) =>
        new(info.buff_id, info.duration / 1000f, info.total_time / 1000f) { param = $"{info.power_percent}" };

    /// <summary>Seconds left; negative once it is over and the server has not removed it yet.</summary>
    public float GetTime() => m_timeCounter.GetEndTime();

    /// <summary>The share of its time that has passed.</summary>
    public float GetPre() => totalSeconds > 0 ? 1 - GetTime() / totalSeconds : 0;

    public string GetSpriteName() => def?.m_icon ?? "";
    public string GetInfo() => def?.m_desc ?? "";

    /// <summary>The one with more time left comes first.</summary>
    public int CompareTo(Buff? other) => other?.GetTime().CompareTo(GetTime()) ?? -1;
}
