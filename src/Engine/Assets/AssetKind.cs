using System.Collections.Concurrent;
using System.Text;

namespace Engine;

/// <summary>The file from which an asset is being loaded.</summary>
readonly record struct AssetFile(AssetStore Store, string Name, string Path, byte[] Bytes)
{
    public string Text => Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');

    /// <summary>Reads another file from the same store, else by the usual search order.</summary>
    public byte[]? Beside(string path) => Assets.Read(path, Store);
}

/// <summary>How one kind of asset is stored and read: `Decode` works on any thread, `Finish` on the main one.</summary>
sealed record AssetKind(string Folder, string[] Endings, Func<AssetFile, object?> Decode, Func<AssetFile, object, Asset?>? Finish = null)
{
    /// <summary>Every asset class has a row here.</summary>
    public static readonly Dictionary<Type, AssetKind> All = new()
    {
        [typeof(Template)] =
            new("templates", [".xml"], TemplateFile.Parse, (file, parsed) => TemplateBuilder.Build((TemplateFile)parsed, file)),
        [typeof(Texture)] = new("pictures", [".png", ".jpg"], static file =>
            Texture.FromBytes(file.Bytes, straight: file.Name.StartsWith("palettes/", StringComparison.Ordinal))),
        [typeof(Atlas)] = new("atlases", [".xml"], static file =>
            Atlas.Read(file.Text, () => AtlasTexture(file)),
            static (file, read) => Atlas.Share(file, (Atlas)read)),
        [typeof(Sound)] = new("sounds", [".wav", ".qoa", ".ogg", ".mp3"], static file => Sound.FromBytes(file.Bytes)),
        [typeof(Model)] = new("models", [".glb"], static file => Model.Read(file.Bytes)),
        [typeof(Mesh)] = new("models", [".glb"], static file => file,
            static (file, _) => ((Model?)Assets.Load(typeof(Model), file.Name, file.Store))?.Mesh),
        [typeof(Material)] = new("materials", [".xml"], static file => file, static (file, _) => Material.Read(file)),
        [typeof(ClipFile)] = new("animators", [".clip.xml"], ClipFile.Read),
        [typeof(AnimatorFile)] = new("animators", [".xml"], AnimatorFile.Read,
            static (file, read) => AnimatorFile.Finish(file, (AnimatorFile)read)),
        [typeof(TextFile)] = new("texts", [], static file => new TextFile(file.Bytes)),
    };

    /// <summary>When set, the textures of atlases outlive `App.Reset`: a program that starts the game hundreds
    /// of times decodes each one once.</summary>
    public static ConcurrentDictionary<string, Texture>? KeptAtlasTextures { get; set; }

    static Texture? AtlasTexture(AssetFile file)
    {
        if (KeptAtlasTextures?.GetValueOrDefault(file.Path) is { IsAlive: true } kept)
            return kept;
        if (file.Beside(Path.ChangeExtension(file.Path, ".png")) is not { } png || Texture.FromBytes(png) is not { } texture)
            return null;
        KeptAtlasTextures?[file.Path] = texture;
        return texture;
    }
}

/// <summary>A file whose content the game parses.</summary>
public sealed class TextFile(byte[] bytes) : Asset
{
    public byte[] Bytes => bytes;
    public string Text => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
}
