namespace Willowgate;

/// Shows what a cast has done to whom, once for each cast.
public interface ICastDisplay
{
    static ICastDisplay Current { get; set; } = new NoCastDisplay();

    /// The blow lands on the screen. The cast is known by its caster and its time.
    void Show(long caster, int skill, long time);
}

/// Stands in while nobody matches casts and their results.
public sealed class NoCastDisplay : ICastDisplay
{
    public void Show(long caster, int skill, long time) { }
}
