using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Willowgate.ContentBuilder.Art;

namespace Willowgate.ContentBuilder.Templates;

/// <summary>Copies templates and materials, and replaces colour and size tokens with their values.</summary>
static partial class TemplatesStep
{
    static readonly string[] s_folders = ["templates", "materials"];

    public static int Run(Build build)
    {
        string[] tokens = Tokens.Files(build.Source);
        string[] files = [.. s_folders.SelectMany(folder => Directory.GetFiles(Path.Combine(build.Source, folder), "*.xml", SearchOption.AllDirectories))];
        string[] atlases = Directory.GetFiles(Path.Combine(build.Target, "atlases"), "*.xml");
        build.Once("templates", [.. tokens, .. files, .. atlases], () => Make(build, files, Tokens.Read(tokens), new(atlases)));
        // Only now do all templates exist.
        new Names(FeatureFiles.In(Path.Combine(build.Source, "art", "names")))
            .Resolve("template", alias => File.Exists(Path.Combine(build.Target, "templates", alias.Target + ".xml")));
        return 0;
    }

    static void Make(Build build, string[] files, Tokens tokens, PictureNames pictures)
    {
        var faults = new List<string>();
        foreach (string file in files.Order(StringComparer.Ordinal))
            try
            {
                string text = Fill(File.ReadAllText(file), tokens);
                faults.AddRange(pictures.Missing(XDocument.Parse(text)).Select(missing => $"{file}: there is no picture '{missing}'"));
                build.Write(Path.GetRelativePath(build.Source, file).Replace('\\', '/'), Encoding.UTF8.GetBytes(text));
            }
            catch (Exception e) when (e is FormatException or System.Xml.XmlException)
            {
                faults.Add($"{file}: {e.Message}");
            }
        if (faults.Count > 0)
            throw new FormatException(string.Join('\n', faults));
    }

    /// <summary>"$jade" is a colour, "$jade@60" the same at 60 % opacity, "$cell" a measure, "$jade;$warm" a list, "[$good]" a colour within a text.</summary>
    public static string Fill(string text, Tokens tokens)
    {
        text = Value().Replace(text, match =>
        {
            string name = match.Groups[1].Value;
            if (!tokens.Colours.ContainsKey(name))
                return tokens.Measure(name).ToString(CultureInfo.InvariantCulture);
            string alpha = match.Groups[2].Value;
            return alpha == "" ? $"#{tokens[name]:x6}" : $"#{tokens[name]:x6}{int.Parse(alpha, CultureInfo.InvariantCulture) * 255 / 100:x2}";
        });
        return Mark().Replace(text, match => $"[{tokens[match.Groups[1].Value]:x6}]");
    }

    [GeneratedRegex("""(?<=[";])\$([a-z][a-z0-9.]*)(?:@(\d+))?(?=[";])""")]
    private static partial Regex Value();

    [GeneratedRegex(@"\[\$([a-z][a-z0-9.]*)\]")]
    private static partial Regex Mark();
}
