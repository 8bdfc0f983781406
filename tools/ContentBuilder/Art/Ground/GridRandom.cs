namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>Random numbers seeded by a grid position: the same square of the same layer always gives the same sequence.</summary>
struct GridRandom(int seed, int layer, int column, int row)
{
    ulong _state = Hash(Hash(Hash((uint)seed * 0x9E3779B97F4A7C15ul + (uint)layer) + (uint)column) + (uint)row);

    /// <summary>From 0 up to 1.</summary>
    public float Next()
    {
        _state = Hash(_state);
        return (_state >> 40) / 16777216f;
    }

    public float Between(float from, float to) => from + (to - from) * Next();
    public int Below(int count) => (int)(Next() * count);
    public T Pick<T>(T[] from) => from[Below(from.Length)];

    static ulong Hash(ulong x)
    {
        x += 0x9E3779B97F4A7C15;
        x = (x ^ (x >> 30)) * 0xBF58476D1CE4E5B9;
        x = (x ^ (x >> 27)) * 0x94D049BB133111EB;
        return x ^ (x >> 31);
    }
}
