namespace Willowgate;

/// <summary>Shows the results of a cast, once per cast.</summary>
public interface ICastDisplay
{
    static ICastDisplay? Current { get; set; }

    /// <summary>The cast visibly hits. It is identified by its caster and its time.</summary>
    void Show(long caster, int skill, long time);
}
