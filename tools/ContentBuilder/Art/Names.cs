using System.Text;

namespace Willowgate.ContentBuilder.Art;

/// Names by which code, tables and templates ask for something that bears another name here.
/// The first lines of the list tell how it is written.
sealed class Names
{
    /// `By` is a picture, a sound, a template, or the words that are written.
    public readonly record struct Line(string Kind, string Name, string By, string Colour);

    public List<Line> Lines { get; } = [];

    public Names(string file)
    {
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            if (line.Length == 0 || line.StartsWith('#'))
                continue;
            string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length is < 3 or > 4 || words[0] is not ("picture" or "words" or "sound" or "template"))
                throw new FormatException($"{file}({number}): '{line}' is not understood");
            Lines.Add(new(words[0], words[1], words[2], words.Length > 3 ? words[3] : ""));
        }
    }

    public IEnumerable<Line> Of(string kind) => Lines.Where(line => line.Kind == kind);

    /// Gives pictures their further names, all in one atlas, whatever atlas they come from.
    public IEnumerable<string> Pictures(Sheet into, IEnumerable<Sheet> from, Tokens tokens)
    {
        foreach (var line in Of("words"))
            if (line.Colour == "")
                Letters.Heading(into, line.Name, line.By, tokens);
            else
                Letters.Tag(into, line.Name, line.By, tokens[line.Colour], tokens);
        var known = from.SelectMany(sheet => sheet.Pictures).DistinctBy(picture => picture.Name).ToDictionary(picture => picture.Name);
        foreach (var line in Of("picture"))
            if (known.TryGetValue(line.By, out var picture))
                into.Pictures.Add(picture with { Name = line.Name });
            else
                yield return $"picture {line.By} for {line.Name}";
    }

    /// A template of another name is one that holds nothing but the first.
    public void Templates(Build build)
    {
        foreach (var line in Of("template"))
            build.Write($"templates/{line.Name}.xml", Encoding.UTF8.GetBytes(
                $"<template>\n <include of=\"{line.By}\" name=\"{line.Name[(line.Name.LastIndexOf('/') + 1)..]}\"/>\n</template>\n"));
    }
}
