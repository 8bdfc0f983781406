namespace Willowgate;

/// <summary>Finds items by any characters of their names, in any order.</summary>
[Scripted]
public sealed class FuzzySearching<T>
{
    readonly Dictionary<char, List<(string Name, T Item)>> _byLetter = [];

    public void AddNode(string name, T item)
    {
        foreach (char letter in name.Distinct())
        {
            if (!_byLetter.TryGetValue(letter, out var named))
                _byLetter[letter] = named = [];
            named.Add((name, item));
        }
    }

    public void Clear() => _byLetter.Clear();

    /// <summary>In the order in which they were added; null when no name contains all the characters. Spaces are ignored.</summary>
    public List<T>? SearchItem(string str)
    {
        string letters = str.Replace(" ", "", StringComparison.Ordinal);
        if (letters.Length == 0 || !_byLetter.TryGetValue(letters[0], out var named))
            return null;
        List<T> found = [.. named.Where(one => letters.All(one.Name.Contains)).Select(one => one.Item)];
        return found.Count > 0 ? found : null;
    }
}
