namespace Willowgate;

/// A fuzzy index of the auction's item names, for a script panel to fill and ask.
[Scripted]
public sealed class ItemSearching : SingleInstance<FuzzySearching<object>>;
