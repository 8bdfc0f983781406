namespace Willowgate;

public sealed partial class EventDeleManager
{
    public Action? mapRefreshTexture;
}

/// <summary>Bakes the meshes below it into one mesh with one texture on `comGo`, and hides them.</summary>
public sealed class CombineMesh : Component
{
    const int MaxSide = 2048;

    public SceneObject? comGo;

    Texture? _packed;

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.mapRefreshTexture, Bake);
        Bake();
    }

    /// <summary>The textures in square cells, row by row from the top; one of another size is scaled. A missing one is white.</summary>
    static Texture Pack(Texture?[] textures, int columns)
    {
        int cell = Math.Min(textures.Max(texture => Math.Max(texture?.Width ?? 1, texture?.Height ?? 1)), MaxSide / columns),
            side = cell * columns;
        byte[] packed = new byte[side * side * 4];
        for (int i = 0; i < textures.Length; i++)
        {
            byte[] pixels = textures[i]?.Pixels() ?? [255, 255, 255, 255];
            int width = textures[i]?.Width ?? 1, height = textures[i]?.Height ?? 1;
            int corner = i / columns * cell * side + i % columns * cell;
            for (int y = 0; y < cell; y++)
                for (int x = 0; x < cell; x++)
                    pixels.AsSpan((y * height / cell * width + x * width / cell) * 4, 4).CopyTo(packed.AsSpan((corner + y * side + x) * 4));
        }
        var texture = new Texture(side, side) { Filter = Filter.Point };
        texture.SetPixels(packed);
        return texture;
    }

    void Bake()
    {
        List<MeshRenderer> pieces = [];
        Owner.AllBelow(pieces);
        pieces.RemoveAll(piece => piece.Owner == Owner || piece.Owner == comGo || piece.Mesh is null);
        if (pieces.Count == 0 || comGo.Live() is not { } target || !Matrix4x4.Invert(target.Matrix, out var toTarget))
            return;
        Texture?[] textures = [.. pieces.Select(TextureOf).Distinct()];
        int columns = (int)MathF.Ceiling(MathF.Sqrt(textures.Length));
        var baked = target.GetOrAdd<MeshRenderer>();
        baked.Mesh = Mesh.Combine(pieces.Select(piece =>
            (piece.Mesh!, piece.Owner.Matrix * toTarget, AreaOf(Array.IndexOf(textures, TextureOf(piece))))));
        _packed.Live()?.Destroy();
        _packed = Pack(textures, columns);
        baked.Shared = [new Material { Texture = _packed }];
        pieces.ForEach(piece => piece.Owner.Active = false);

        static Texture? TextureOf(MeshRenderer piece) => piece.Shared.FirstOrDefault()?.Texture;

        // Texture coordinates count from the bottom. The margin keeps the next cell out of a piece's edge.
        Rect AreaOf(int cell)
        {
            const float Margin = 0.0003f;
            float size = 1f / columns;
            return new(cell % columns * size + Margin, 1 - (cell / columns + 1) * size + Margin, size - 2 * Margin, size - 2 * Margin);
        }
    }
}
