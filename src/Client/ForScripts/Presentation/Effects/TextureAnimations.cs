namespace Willowgate;

/// <summary>Shows textures one after the other on its object's mesh.</summary>
public sealed class TextureAnimation : Component
{
    const float DefaultSeconds = 0.03f;

    IReadOnlyList<Texture?> _textures = [];
    float _frequency;
    bool _loop, _autoDestroy;
    Action? _callback;
    DelayedCall? _flips;
    int _index;

    /// <summary>Without `loop` the callback runs at the end; then the component goes, with `autoDestroy` its object too.</summary>
    public static void Play(SceneObject? target, float frequency, IReadOnlyList<Texture?> textures, bool loop, bool autoDestroy,
        Action? callback = null)
    {
        if (target is null)
            return;
        var animation = target.Add<TextureAnimation>();
        animation._frequency = frequency > 0 ? frequency : DefaultSeconds;
        animation._textures = textures;
        animation._loop = loop;
        animation._autoDestroy = autoDestroy;
        animation._callback = callback;
        animation.start_animation();
    }

    public void start_animation()
    {
        _flips?.Cancel();
        _index = 0;
        if (_textures.Count == 0)
            return;
        _flips = Every(_frequency, _frequency, Flip);
        Flip();
    }

    void Flip()
    {
        if (_index >= _textures.Count && !_loop)
        {
            _flips?.Cancel();
            _callback?.Invoke();
            Destroy();
            if (_autoDestroy)
                Owner.Destroy();
            return;
        }
        _index %= _textures.Count;
        if (_textures[_index++] is { } texture && Owner.Get<MeshRenderer>()?.Own is [var material, ..])
            material.Texture = texture;
    }
}

/// <summary>Starts a `TextureAnimation` from a template.</summary>
public sealed class Tool_TextureAnimation : Component
{
    public bool loop = true, autoDestroy = true;
    public float frequency = 0.05f;
    public List<Texture?> textures = [];

    /// <summary>Destroyed at the end.</summary>
    public SceneObject? destroyObject;

    protected override void OnStart() =>
        TextureAnimation.Play(Owner, frequency, textures, loop, autoDestroy, () => destroyObject.Live()?.Destroy());
}

/// <summary>Shows the tiles of its mesh's texture one after the other, left to right and from the top.</summary>
public class AnimationUV : Component
{
    public int uvAnimationTileX = 24, uvAnimationTileY = 1;
    public float framesPerSecond = 10;
    public bool loop, play = true, Hidewhenstopplaying;

    double offsettime;

    protected override void OnStart() => offsettime = Clock.Time;

    protected override void OnFrame()
    {
        int tiles = uvAnimationTileX * uvAnimationTileY;
        if (!play || tiles <= 0 || Owner.Get<MeshRenderer>() is not { Own: [var material, ..] } renderer)
            return;
        int frame = (int)((Clock.Time - offsettime) * framesPerSecond), index = loop ? frame % tiles : Math.Min(frame, tiles - 1);
        var tile = new Vector2(1f / uvAnimationTileX, 1f / uvAnimationTileY);
        material.TextureScale = tile;
        material.TextureOffset = new(index % uvAnimationTileX * tile.X, 1 - (index / uvAnimationTileX + 1) * tile.Y);
        if (loop || index < tiles - 1)
            return;
        play = false;
        renderer.Enabled = !Hidewhenstopplaying;
    }
}

public sealed class AnimationUV1 : AnimationUV;
