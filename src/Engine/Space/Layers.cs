namespace Engine;

/// <summary>Names of the 32 layers, for those that are known by name.</summary>
public static class Layers
{
    static readonly string?[] s_names = new string?[32];

    public static void Name(int layer, string name) => s_names[layer] = name;

    /// <summary>The layer of that name, or -1.</summary>
    public static int Number(string name) => Array.IndexOf(s_names, name);
}
