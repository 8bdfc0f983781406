namespace Willowgate;

/// Shows the results of a cast, once per cast.
public interface ICastDisplay
{
    static ICastDisplay Current { get; set; } = new NoCastDisplay();

    /// The cast visibly hits. It is identified by its caster and its time.
    void Show(long caster, int skill, long time);
}

/// The default: shows nothing.
public sealed class NoCastDisplay : ICastDisplay
{
    public void Show(long caster, int skill, long time) { }
}
