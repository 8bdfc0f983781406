namespace Willowgate;

/// <summary>A fuzzy index of the auction's item names, for a script panel to fill and ask.</summary>
[Scripted]
public sealed class ItemSearching : SingleInstance<FuzzySearching<object>>;
