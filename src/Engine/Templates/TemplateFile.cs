using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>A template as it was written, with all that it includes merged in.</summary>
sealed class TemplateFile(string name)
{
    const int MaxDepth = 16;

    static readonly Dictionary<string, XElement> s_parsed = [];

    public string Name => name;
    public List<TemplateNode> Roots { get; } = [];

    /// <summary>Reads a file and what it includes. Any thread may call.</summary>
    public static TemplateFile Parse(AssetFile file)
    {
        var read = new TemplateFile(file.Name);
        Read(file, file.Name, Element(file.Text), read.Roots, 0);
        return read;
    }

    /// <summary>Clears the cache of included files.</summary>
    public static void Forget()
    {
        lock (s_parsed)
            s_parsed.Clear();
    }

    /// <summary>Drops only the cached files that have been replaced by newer ones.</summary>
    public static void Forget(AssetStore store)
    {
        lock (s_parsed)
            foreach (string known in s_parsed.Keys)
                if (store.Has($"templates/{known}.xml"))
                    s_parsed.Remove(known);
    }

    static XElement Element(string text) => XElement.Parse(text, LoadOptions.SetLineInfo);

    static void Read(AssetFile from, string name, XElement template, List<TemplateNode> into, int depth)
    {
        foreach (var element in template.Elements())
            Child(from, name, element, null, into, depth);
    }

    /// <summary>Adds an object, or merges it into an included one of that name. An included template
    /// replaces whatever has its name.</summary>
    static void Child(AssetFile from, string file, XElement element, TemplateNode? root, List<TemplateNode> into, int depth)
    {
        string? named = (string?)element.Attribute("name");
        TemplateNode? node = null;
        if (element.Name.LocalName == "include")
        {
            string of = (string?)element.Attribute("of") ?? "";
            node = Included(from, file, element, of, depth);
            if (node is null)
                return;
            if (into.Find(other => named is not null && other.Name == named) is { } place)
                into[into.IndexOf(place)] = node;
            else
                into.Add(node);
        }
        else if (element.Name.LocalName == "object")
        {
            node = named is null ? null : into.Find(other => other.Name == named && other.Merging);
            if (node is null)
                into.Add(node = new());
        }
        else
        {
            Log.Error($"{Place(file, element)}: <{element.Name}> stands where an object is expected.");
            return;
        }
        Fill(from, file, element, node, root ?? node, depth);
    }

    static TemplateNode? Included(AssetFile from, string file, XElement element, string of, int depth)
    {
        if (depth >= MaxDepth)
        {
            Log.Error($"{Place(file, element)}: \"{of}\" includes itself, or lies deeper than {MaxDepth} templates.");
            return null;
        }
        XElement? template;
        lock (s_parsed)
            s_parsed.TryGetValue(of, out template);
        if (template is null)
        {
            if (from.Beside($"templates/{of}.xml") is not { } bytes)
            {
                Log.Error($"{Place(file, element)}: there is no template \"{of}\".");
                return null;
            }
            try
            {
                template = Element(new AssetFile(from.Store, of, of, bytes).Text);
            }
            catch (XmlException e)
            {
                Log.Error($"{of}.xml({e.LineNumber}): {e.Message}");
                return null;
            }
            lock (s_parsed)
                s_parsed[of] = template;
        }
        var roots = new List<TemplateNode>();
        Read(from, of, template, roots, depth + 1);
        if (roots.Count != 1)
        {
            Log.Error($"{Place(file, element)}: \"{of}\" has {roots.Count} top-level objects; only a template with one can be included.");
            return null;
        }
        roots[0].AllowMerging();
        return roots[0];
    }

    static void Fill(AssetFile from, string file, XElement element, TemplateNode node, TemplateNode root, int depth)
    {
        foreach (var attribute in element.Attributes())
            if (attribute.Name.LocalName != "of")
                node.Attributes[attribute.Name.LocalName] = new(attribute.Value, file, Line(attribute), root);
        foreach (var inner in element.Elements())
            if (inner.Name.LocalName is "object" or "include")
                Child(from, file, inner, root, node.Children, depth);
            else
                Component(file, inner, node, root);
    }

    static void Component(string file, XElement element, TemplateNode node, TemplateNode root)
    {
        string name = element.Name.LocalName;
        var component = node.Components.Find(other => other.Class == name && other.Merging);
        if (component is null)
            node.Components.Add(component = new(name, file, Line(element)));
        foreach (var attribute in element.Attributes())
            component.Set(new(attribute.Name.LocalName, new(attribute.Value, file, Line(attribute), root), null));
        foreach (var field in element.Elements("field"))
            component.Set(new((string?)field.Attribute("name") ?? "", new("", file, Line(field), root),
                [.. field.Elements("item").Select(item => item.HasAttributes || !item.Nodes().Any()
                    ? item.Attributes().Select(attribute => (attribute.Name.LocalName, attribute.Value)).ToArray()
                    : [("", item.Value)])]));
    }

    static int Line(IXmlLineInfo info) => info.LineNumber;
    static string Place(string file, IXmlLineInfo info) => $"{file}.xml({info.LineNumber})";
}

/// <summary>An object to be made.</summary>
sealed class TemplateNode
{
    public Dictionary<string, TemplateText> Attributes { get; } = [];
    public List<TemplateComponent> Components { get; } = [];
    public List<TemplateNode> Children { get; } = [];

    public string? Name => Attributes.TryGetValue("name", out var name) ? name.Value : null;

    /// <summary>It came with an include, so the including file's values override its own.</summary>
    public bool Merging { get; private set; }

    public SceneObject? Made { get; set; }

    public void AllowMerging()
    {
        Merging = true;
        foreach (var component in Components)
            component.Merging = true;
        foreach (var child in Children)
            child.AllowMerging();
    }
}

/// <summary>A component to be made, with its fields in written order.</summary>
sealed class TemplateComponent(string name, string file, int line)
{
    public string Class => name;
    public string Place => $"{file}.xml({line})";
    public List<TemplateField> Fields { get; } = [];
    public bool Merging { get; set; }

    public void Set(TemplateField field)
    {
        int old = Fields.FindIndex(other => string.Equals(other.Name, field.Name, StringComparison.OrdinalIgnoreCase));
        if (old >= 0)
            Fields[old] = field;
        else
            Fields.Add(field);
    }
}

/// <summary>Text of an attribute, where it was written, and the top of that file: references that begin with "/" start there.</summary>
readonly record struct TemplateText(string Value, string File, int Line, TemplateNode Root)
{
    public string Place => $"{File}.xml({Line})";
}

readonly record struct TemplateField(string Name, TemplateText Text, (string Name, string Value)[][]? Items);
