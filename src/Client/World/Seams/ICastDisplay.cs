namespace Willowgate;

/// Shows the results of a cast, once per cast.
public interface ICastDisplay
{
    static ICastDisplay? Current { get; set; }

    /// The cast visibly hits. It is identified by its caster and its time.
    void Show(long caster, int skill, long time);
}
