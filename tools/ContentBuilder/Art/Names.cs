using System.Text;

namespace Willowgate.ContentBuilder.Art;

/// Names by which code, tables and templates ask for something that bears another name here.
/// The first lines of the list tell how it is written.
sealed class Names
{
    /// `By` is a picture of an atlas, one that fills the screen, an atlas, a sound, a template, or the words that are written.
    public readonly record struct Line(string Kind, string Name, string By, string Colour);

    readonly string _file;
    readonly List<Line> _lines = [];

    public Names(string file)
    {
        _file = file;
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            if (line.Length == 0 || line.StartsWith('#'))
                continue;
            string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length is < 3 or > 4 || words[0] is not ("picture" or "words" or "backdrop" or "atlas" or "sound" or "template"))
                throw new FormatException($"{file}({number}): '{line}' is not understood");
            _lines.Add(new(words[0], words[1], words[2], words.Length > 3 ? words[3] : ""));
        }
    }

    public IEnumerable<Line> Of(string kind) => _lines.Where(line => line.Kind == kind);

    /// Does something for each line of a kind; it answers whether there is what the line asks for.
    public void Serve(string kind, Func<Line, bool> serve)
    {
        string[] missing = [.. Of(kind).Where(line => !serve(line)).Select(line => $"{_file}: there is no {kind} '{line.By}' for '{line.Name}'")];
        if (missing.Length > 0)
            throw new FormatException(string.Join('\n', missing));
    }

    /// An atlas or a template of another name is one that refers to the first and holds nothing of its own.
    public void References(Build build)
    {
        foreach (var line in Of("atlas"))
            Write($"atlases/{line.Name}.xml", $"<atlas of=\"{line.By}\"/>\n");
        foreach (var line in Of("template"))
            Write($"templates/{line.Name}.xml", $"<template>\n <include of=\"{line.By}\" name=\"{line.Name[(line.Name.LastIndexOf('/') + 1)..]}\"/>\n</template>\n");

        void Write(string path, string text) => build.Write(path, Encoding.UTF8.GetBytes(text));
    }
}
