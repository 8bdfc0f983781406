namespace Willowgate.ContentBuilder.Art.Ground;

/// Chance that belongs to a place: the same square of the same layer always throws the same numbers.
struct Dice(int seed, int layer, int column, int row)
{
    ulong _state = Stir(Stir(Stir((uint)seed * 0x9E3779B97F4A7C15ul + (uint)layer) + (uint)column) + (uint)row);

    /// From 0 up to 1.
    public float Next()
    {
        _state = Stir(_state);
        return (_state >> 40) / 16777216f;
    }

    public float Between(float from, float to) => from + (to - from) * Next();
    public int Below(int count) => (int)(Next() * count);
    public T Pick<T>(T[] from) => from[Below(from.Length)];

    static ulong Stir(ulong x)
    {
        x += 0x9E3779B97F4A7C15;
        x = (x ^ (x >> 30)) * 0xBF58476D1CE4E5B9;
        x = (x ^ (x >> 27)) * 0x94D049BB133111EB;
        return x ^ (x >> 31);
    }
}
