using System.Text;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Aliases: the names by which code, tables and templates ask for a picture, sound or template.
/// `content/art/names/Base.txt` explains the format.</summary>
sealed class Names
{
    /// <summary>`Target` is a sprite, a backdrop, an atlas, a sound, a template, or the words to be drawn.</summary>
    public readonly record struct Alias(string Kind, string Name, string Target, string Colour, string Place);

    readonly List<Alias> _aliases = [];

    public Names(string[] files)
    {
        Files = files;
        var keys = new UniqueKeys();
        foreach (var line in FeatureFiles.Lines(files))
        {
            string[] words = line.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            words = Array.ConvertAll(words, word => word.Replace('~', ' '));
            if (words.Length is < 3 or > 4 || words[0] is not ("picture" or "words" or "emblem" or "backdrop" or "atlas" or "sound" or "template"))
                throw new FormatException($"{line.Place}: '{line.Text}' is not understood");
            keys.Add($"{(words[0] is "words" or "emblem" ? "picture" : words[0])} '{words[1]}'", line);
            _aliases.Add(new(words[0], words[1], words[2], words.Length > 3 ? words[3] : "", line.Place));
        }
    }

    public string[] Files { get; }

    public IEnumerable<Alias> Of(string kind) => _aliases.Where(alias => alias.Kind == kind);

    /// <summary>Calls `resolve` for each alias of a kind, and throws with all for which it found no target.</summary>
    public void Resolve(string kind, Func<Alias, bool> resolve)
    {
        string[] missing = [.. Of(kind).Where(alias => !resolve(alias)).Select(alias => $"{alias.Place}: there is no {kind} '{alias.Target}'")];
        if (missing.Length > 0)
            throw new FormatException(string.Join('\n', missing));
    }

    /// <summary>An alias of an atlas or template is a file that refers to it; one of a sound or backdrop is a copy.</summary>
    public void WriteAliases(Build build)
    {
        var copied = Of("sound").Select(alias => Sound(alias.Target)).Concat(Of("backdrop").Select(alias => Backdrop(alias.Target)));
        build.Once("art/names", [.. Files, .. copied.Select(Built).Distinct().Where(File.Exists)], () =>
        {
            foreach (var alias in Of("atlas"))
                Write($"atlases/{alias.Name}.xml", $"<atlas of=\"{alias.Target}\"/>\n");
            foreach (var alias in Of("template"))
                Write($"templates/{alias.Name}.xml", $"<template>\n <include of=\"{alias.Target}\" name=\"{Path.GetFileName(alias.Name)}\"/>\n</template>\n");
            Resolve("sound", alias => Copy(Sound(alias.Target), Sound(alias.Name)));
            Resolve("backdrop", alias => Copy(Backdrop(alias.Target), Backdrop(alias.Name)));
        });

        static string Sound(string name) => $"sounds/{name}.qoa";
        static string Backdrop(string name) => $"pictures/{name}.jpg";
        string Built(string path) => Path.Combine(build.Target, path);
        void Write(string path, string text) => build.Write(path, Encoding.UTF8.GetBytes(text));

        bool Copy(string from, string to)
        {
            if (!File.Exists(Built(from)))
                return false;
            build.Write(to, File.ReadAllBytes(Built(from)));
            return true;
        }
    }
}
