using System.Runtime.CompilerServices;

namespace Willowgate;

/// <summary>The body of a 2D figure. It never turns; it shows the sprite for its clip's frame and its unit's direction.</summary>
public sealed class FlatBody : Component
{
    /// <summary>The directions from the top over the right to the bottom are drawn; the three on the left are mirror images.</summary>
    const int DrawnDirections = 5, Directions = 8;

    /// <summary>The render queue of transparent objects, sorted back to front.</summary>
    const int Queue = 3000;

    /// <summary>Shared by all figures of one atlas. A clip has eight meshes per frame.</summary>
    sealed record SpriteSheet(Material Material, Dictionary<string, Mesh[]> Clips);

    static readonly ConditionalWeakTable<Atlas, SpriteSheet> s_sheets = [];

    SpriteSheet? _sheet;
    MeshRenderer? _body;
    Animator? _animator;

    /// <summary>Its pictures are named "clip:frame:direction", are stored in that order, and are centred on the feet.</summary>
    public Atlas? Atlas { get; set; }

    /// <summary>The picture's direction: 1 up the screen, then clockwise to 8.</summary>
    [Own] public int Way { get; private set; }

    protected override void OnCreated()
    {
        (_body, _animator) = (Owner.Get<MeshRenderer>(), Owner.Above<Animator>());
        if (Atlas is not { Texture: not null })
            return;
        _sheet = s_sheets.GetValue(Atlas, BuildSheet);
        _body?.Shared = [_sheet.Material];
    }

    protected override void OnLate()
    {
        if (_sheet is null || _body is null || _animator is null || !_sheet.Clips.TryGetValue(_animator.Clip, out var meshes))
            return;
        var ahead = _animator.Owner.Forward;
        Way = Direction.Toward(new(ahead.X, -ahead.Z))?.Sprite ?? DrawnDirections;
        int frames = meshes.Length / Directions, frame = (int)(_animator.StateTime * frames);
        _body.Mesh = meshes[(Loops(_animator.Clip) ? frame % frames : Math.Min(frame, frames - 1)) * Directions + Way - 1];
    }

    /// <summary>Attack, hit and death clips stop on their last frame.</summary>
    static bool Loops(string clip) => clip is "idle" or "walk" or "run" or "fight" or "wave" or "bow" or "dance";

    static SpriteSheet BuildSheet(Atlas atlas) => new(
        new(MaterialKind.Plain) { Texture = atlas.Texture, Queue = Queue },
        atlas.Pictures.GroupBy(static picture => picture.Name.Split(':')[0])
            .ToDictionary(static clip => clip.Key, clip => clip.Chunk(DrawnDirections)
            .SelectMany(sides => Enumerable.Range(0, Directions).Select(way =>
                Quad(atlas, sides[way < DrawnDirections ? way : Directions - way], isMirrored: way >= DrawnDirections))).ToArray()));

    static Mesh Quad(Atlas atlas, Picture picture, bool isMirrored)
    {
        var (part, room) = (picture.Rect, picture.Padding);
        Vector2 size = new Vector2(part.Width, part.Height) / atlas.Scale, whole = new(atlas.Texture!.Width, atlas.Texture.Height);
        Vector2 corner = (new Vector2(room.X - room.Z, room.W - room.Y) - size) / 2, inAtlas = new(part.X, whole.Y - part.Y - part.Height);
        Vector2[] square = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
        return new(
            Array.ConvertAll(square, at => new Vector3(corner + at * size, 0) * new Vector3(isMirrored ? -1 : 1, 1, 1)), null,
            Array.ConvertAll(square, at => (inAtlas + at * size * atlas.Scale) / whole), [0, 1, 2, 0, 2, 3]);
    }
}
