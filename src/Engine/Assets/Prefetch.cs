using System.Collections.Concurrent;
using System.Xml.Linq;

namespace Engine;

/// <summary>Decodes an asset's dependencies on workers, so that assembling it on the main thread does not wait for them.</summary>
sealed class Prefetch
{
    static readonly ConcurrentDictionary<(AssetStore, Type, string), Task<(AssetFile File, object Value)?>> s_ready = new();

    readonly ConcurrentBag<(AssetStore, Type, string)> _mine = [];

    /// <summary>Done when all has been decoded.</summary>
    public Task Ready { get; }

    public Prefetch(Type type, (AssetFile File, object Value) of) => Ready = Task.Run(() => Fetch(type, of));

    /// <summary>A prefetched dependency; null when there is none, or it is not ready.</summary>
    public static (AssetFile File, object Value)? Take(Type type, (AssetStore Store, string Name, string Path) found) =>
        s_ready.TryRemove((found.Store, type, found.Name), out var task) && task.IsCompletedSuccessfully ? task.Result : null;

    /// <summary>Drops what was not used.</summary>
    public void Clear()
    {
        foreach (var key in _mine)
            s_ready.TryRemove(key, out _);
    }

    async Task Fetch(Type type, (AssetFile File, object Value) of)
    {
        var all = new List<Task>();
        foreach (var (needed, name) in Needs(type, of.File, of.Value))
            if (Assets.Seek(needed, name, of.File.Store) is { } found && found.Store.Loaded(needed, found.Name) is null)
                all.Add(Fetch(needed, found));
        await Task.WhenAll(all);
    }

    async Task Fetch(Type type, (AssetStore Store, string Name, string Path) found)
    {
        var key = (found.Store, type, found.Name);
        _mine.Add(key);
        if (await s_ready.GetOrAdd(key, _ => Task.Run(() => Assets.Decode(type, found))) is { } decoded)
            await Fetch(type, decoded);
    }

    static IEnumerable<(Type Type, string Name)> Needs(Type type, AssetFile file, object value) =>
        value is TemplateFile template ? template.Roots.SelectMany(Needs).Distinct()
        : type == typeof(Mesh) ? [(typeof(Model), file.Name)]
        : type == typeof(Material) ? Named(typeof(Texture), file, "texture")
        : type == typeof(AnimatorFile) ? Named(typeof(Model), file, "model")
        : type == typeof(Atlas) ? Named(typeof(Atlas), file, "of")
        : [];

    static IEnumerable<(Type, string)> Named(Type type, AssetFile file, string attribute) =>
        (string?)XElement.Parse(file.Text).Attribute(attribute) is { Length: > 0 } name ? [(type, name)] : [];

    static IEnumerable<(Type, string)> Needs(TemplateNode node)
    {
        foreach (var component in node.Components)
            if (ComponentType.Named(component.Class) is { } kind)
                foreach (var field in component.Fields)
                    if (field.Text.Value.Length > 0 && ComponentType.Of(kind).Find(field.Name)?.Type is { } type)
                    {
                        var asset = TemplateValues.ElementOf(type) ?? type;
                        if (typeof(Asset).IsAssignableFrom(asset))
                            foreach (string name in asset == type ? [field.Text.Value]
                                : field.Text.Value.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
                                yield return (asset, name);
                    }
        foreach (var child in node.Children)
            foreach (var need in Needs(child))
                yield return need;
    }
}
