using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Willowgate.Tables;

/// <summary>The blocked cells of a map as bits, line by line: its rows, or its columns. Around the map all is blocked, so that a scan
/// along a line needs no bounds check.</summary>
public sealed class BlockedLines
{
    readonly ulong[] _words;
    readonly int _stride;

    public BlockedLines(int lines, int length)
    {
        _stride = (length + 2 + 63) / 64;
        // One word of padding on each side, since reading a word includes its neighbours.
        _words = new ulong[(lines + 2) * _stride + 2];
        Array.Fill(_words, ulong.MaxValue);
    }

    public void Set(int line, int at, bool blocked)
    {
        ulong bit = 1UL << (at + 1);
        if (blocked)
            _words[WordOf(line, at)] |= bit;
        else
            _words[WordOf(line, at)] &= ~bit;
    }

    /// <summary>Also right for the cells next to the map.</summary>
    public bool Has(int line, int at) => (_words[WordOf(line, at)] >> (at + 1) & 1) != 0;

    /// <summary>The first cell after `at` that is blocked, or beside which a blocked one ends, so that a path may turn there.</summary>
    public int NextTurn(int line, int at, int step, out bool isBlocked) =>
        step > 0 ? Ahead(line, at, out isBlocked) : Back(line, at, out isBlocked);

    int Ahead(int line, int at, out bool isBlocked)
    {
        // The border ends the search before the array does, so no bounds check is needed.
        ref ulong row = ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_words), (line + 1) * _stride + 1);
        int bit = at + 2;
        ulong seen = ulong.MaxValue << bit;
        for (int word = bit >> 6; ; word++, seen = ulong.MaxValue)
        {
            ulong here = Unsafe.Add(ref row, word), left = Unsafe.Add(ref row, word - _stride), right = Unsafe.Add(ref row, word + _stride);
            // The common case: no blocked cell nearby.
            if ((here | left | right) == 0)
                continue;
            ulong turns = left & ~(left >> 1 | Unsafe.Add(ref row, word - _stride + 1) << 63)
                | right & ~(right >> 1 | Unsafe.Add(ref row, word + _stride + 1) << 63);
            ulong found = (here | turns) & seen;
            if (found != 0)
                return Found(word, BitOperations.TrailingZeroCount(found), here, out isBlocked);
        }
    }

    int Back(int line, int at, out bool isBlocked)
    {
        ref ulong row = ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_words), (line + 1) * _stride + 1);
        ulong seen = ulong.MaxValue >> (63 - at);
        for (int word = at >> 6; ; word--, seen = ulong.MaxValue)
        {
            ulong here = Unsafe.Add(ref row, word), left = Unsafe.Add(ref row, word - _stride), right = Unsafe.Add(ref row, word + _stride);
            if ((here | left | right) == 0)
                continue;
            ulong turns = left & ~(left << 1 | Unsafe.Add(ref row, word - _stride - 1) >> 63)
                | right & ~(right << 1 | Unsafe.Add(ref row, word + _stride - 1) >> 63);
            ulong found = (here | turns) & seen;
            if (found != 0)
                return Found(word, BitOperations.Log2(found), here, out isBlocked);
        }
    }

    static int Found(int word, int bit, ulong blocked, out bool isBlocked)
    {
        isBlocked = (blocked >> bit & 1) != 0;
        return word * 64 + bit - 1;
    }

    int WordOf(int line, int at) => (line + 1) * _stride + 1 + ((at + 1) >> 6);
}
