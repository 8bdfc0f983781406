namespace Willowgate;

/// <summary>The four lines of a weapon soul, in the order of the window's pages.</summary>
public enum SoulLine { Stage, Level, Star, Refine }

/// <summary>One of the four weapon souls.</summary>
public sealed record WeaponSoul(int Index, string Tag, params int[] FrameNumbers)
{
    const int FirstStageFunction = 35, FirstRefineFunction = 51;

    public static readonly WeaponSoul[] All =
        [new(0, "jzlr", 2, 3, 4, 5, 6), new(1, "jdcj", 2, 3, 4, 5, 6), new(2, "szas", 2, 3, 4, 5, 6), new(3, "xykd", 2, 3, 5, 6)];

    /// <summary>As requests name it.</summary>
    public int Number => Index + 1;

    public string Icon => $"{Tag}_00002";
    public string Frames { get; } = string.Join('/', FrameNumbers.Select(number => $"{Tag}_{number:00000}"));

    public int Function(SoulLine line) =>
        line == SoulLine.Refine ? FirstRefineFunction + Index : FirstStageFunction + Index * 3 + (int)line;

    public RedDotType Dot(SoulLine line) => Index + line switch
    {
        SoulLine.Stage => RedDotType.Character_BH_Jinjie_jzlr,
        SoulLine.Level => RedDotType.Character_BH_Shengji_jzlr,
        SoulLine.Star => RedDotType.Character_BH_ShengXing_jzlr,
        _ => RedDotType.Character_BH_XiLian_jzlr,
    };

    /// <summary>The stage from which stars, or refining, are open.</summary>
    public static int StageNeeded(SoulLine line) =>
        line < SoulLine.Star
            ? 0
            : Cells.Numbers(Helpers.globalVariable?.m_binhun_tiaojian ?? "").ElementAtOrDefault(line - SoulLine.Star)?[0] ?? 0;

    public bool IsUnlocked(SoulLine line) => Ladder.OfHero(Function(SoulLine.Stage)).Level >= StageNeeded(line);

    /// <summary>This soul's numbers of a setting that has an entry for each soul.</summary>
    public int[] EntryOf(string? setting) =>
        Cells.Numbers(string.Concat((setting?.Split(';').ElementAtOrDefault(Index) ?? "").Split('{', '}'))).FirstOrDefault() ?? [];
}
