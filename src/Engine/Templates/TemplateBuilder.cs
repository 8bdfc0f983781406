namespace Engine;

/// <summary>Turns a merged template into objects: first all objects and components with their plain values,
/// then the references between them.</summary>
sealed class TemplateBuilder
{
    readonly AssetFile _file;
    readonly List<(Component, Member, TemplateField)> _links = [];
    readonly List<(Component, TemplateField)> _binds = [];
    readonly List<(Component, TemplateComponent)> _components = [];
    readonly HashSet<(Component, Member)> _reported = [];
    readonly List<SceneObject> _roots = [];

    TemplateBuilder(AssetFile file) => _file = file;

    public static Template? Build(TemplateFile parsed, AssetFile file)
    {
        if (parsed.Roots.Count == 0)
        {
            Log.Error($"{file.Path} holds no object.");
            return null;
        }
        var builder = new TemplateBuilder(file);
        foreach (var node in parsed.Roots)
            builder._roots.Add(builder.Make(node, null, file.Name[(file.Name.LastIndexOf('/') + 1)..]));
        builder.Link();
        builder.ReportUnbound();
        return new Template([.. builder._roots]);
    }

    SceneObject Make(TemplateNode node, SceneObject? parent, string nameOtherwise)
    {
        var made = new SceneObject(node.Name ?? nameOtherwise, parent, shelved: true) { Layer = SceneObject.AsParent };
        node.Made = made;
        foreach (var (name, text) in node.Attributes)
            Attribute(made, name, text);
        foreach (var component in node.Components)
            MakeComponent(made, component);
        foreach (var child in node.Children)
            Make(child, made, "");
        return made;
    }

    static void Attribute(SceneObject made, string name, TemplateText text)
    {
        try
        {
            switch (name)
            {
                case "name": break;
                case "active": made.Active = bool.Parse(text.Value); break;
                case "persistent": made.Persistent = bool.Parse(text.Value); break;
                case "tag": made.Tag = text.Value; break;
                case "layer": made.Layer = int.Parse(text.Value, System.Globalization.CultureInfo.InvariantCulture); break;
                case "pos": made.Position = TemplateValues.Vector(text.Value); break;
                case "rot": made.Angles = TemplateValues.Vector(text.Value); break;
                case "scale":
                    made.Scale = text.Value.Contains(',', StringComparison.Ordinal)
                        ? TemplateValues.Vector(text.Value)
                        : new(float.Parse(text.Value, System.Globalization.CultureInfo.InvariantCulture));
                    break;
                default: Log.Error($"{text.Place}: an object has no \"{name}\"."); break;
            }
        }
        catch (FormatException)
        {
            Log.Error($"{text.Place}: {name} cannot be \"{text.Value}\".");
        }
    }

    void MakeComponent(SceneObject owner, TemplateComponent component)
    {
        if (ComponentType.Named(component.Class) is not { } type)
        {
            Log.Error($"{component.Place}: there is no component class \"{component.Class}\".");
            return;
        }
        var made = owner.Add(type);
        _components.Add((made, component));
        foreach (var field in component.Fields)
        {
            if (field.Name == "bind" && field.Text.Value == "names")
            {
                _binds.Add((made, field));
                continue;
            }
            if (made.Kind.Find(field.Name) is not { } member)
            {
                Log.Error($"{field.Text.Place}: {component.Class} has no field \"{field.Name}\".");
                continue;
            }
            if (member.IsSignal || TemplateValues.Refers(member.Type))
            {
                _links.Add((made, member, field));
                continue;
            }
            try
            {
                member.Set(made, field.Items is { } items
                    ? TemplateValues.Records(member.Type, items, _file.Store)
                    : TemplateValues.Read(member.Type, field.Text.Value, _file.Store));
            }
            catch (Exception e) when (e is FormatException or ArgumentException or OverflowException or InvalidCastException)
            {
                Log.Error($"{field.Text.Place}: {component.Class}.{member.Name} cannot be \"{field.Text.Value}\": {e.Message}");
                _reported.Add((made, member));
            }
        }
    }

    void Link()
    {
        foreach (var (component, member, field) in _links)
            try
            {
                if (member.IsSignal)
                    HandlerReader.Bind((ISignal)member.Get(component)!, component, field.Text, _roots);
                else
                    member.Set(component, References.Read(member.Type, component.Owner, field));
            }
            catch (FormatException e)
            {
                Log.Error($"{field.Text.Place}: {e.Message}");
                _reported.Add((component, member));
            }
        foreach (var (component, _) in _binds)
            foreach (var member in component.Kind.Members)
                if (References.IsOne(member.Type) && member.Get(component) is null
                    && Named(component.Owner, member) is { } found)
                    member.Set(component, found);
    }

    void ReportUnbound()
    {
        foreach (var (component, source) in _components)
            foreach (var member in component.Kind.Members)
                if (member.IsRequired && member.Get(component) is null && !_reported.Contains((component, member)))
                    Log.Error($"{source.Place}: {source.Class}.{member.Name} is not bound in {_file.Name}; "
                        + $"bind it, or make the field nullable.");
    }

    /// <summary>The first descendant of exactly the member's name that has an object or component of the member's type.</summary>
    static object? Named(SceneObject at, Member member)
    {
        for (int i = 0; i < at.ChildCount; i++)
        {
            var child = at.Child(i);
            if (child.Name == member.Name && References.Part(child, member.Type) is { } part)
                return part;
            if (Named(child, member) is { } deeper)
                return deeper;
        }
        return null;
    }
}
