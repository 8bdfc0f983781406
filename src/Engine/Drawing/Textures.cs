using System.Collections.Concurrent;

namespace Engine;

/// <summary>Uploads textures to the GPU and frees them.</summary>
static class Textures
{
    const int MaxBytesPerFrame = 4 << 20;

    static readonly ConcurrentQueue<int> s_free = new();
    static int s_left = MaxBytesPerFrame, s_blank, s_white;
    static bool s_wereDeferred;

    /// <summary>A script or gallery scene uploads nothing in frames that are not drawn; the first drawn frame catches up.</summary>
    public static bool AreDeferred => !Screen.Drawn && !Assets.ReadsAhead;

    /// <summary>The renderer's id of a texture, valid for this frame only; none is white. A texture beyond this frame's upload
    /// budget is transparent until its turn.</summary>
    public static int Of(Texture? texture)
    {
        if (texture is null)
            return White;
        if (texture.IsWaiting && !AreDeferred && s_left > 0 && (!Assets.ReadsAhead || DriverHeap.HasRoomFor(texture)))
        {
            s_left -= texture.Waiting.Length;
            Send(texture, texture.Waiting);
        }
        return texture.Gpu != 0 ? texture.Gpu : Blank;
    }

    static int White => s_white != 0 ? s_white
        : s_white = Platform.Renderer.Texture(1, 1, [255, 255, 255, 255], Wrap.Clamp, Filter.Point);

    static int Blank => s_blank != 0 ? s_blank : s_blank = Platform.Renderer.Texture(1, 1, new byte[4], Wrap.Clamp, Filter.Point);

    static void Send(Texture texture, ReadOnlySpan<byte> pixels)
    {
        var (width, height) = texture.WaitingSize;
        bool hasMipmaps = pixels.Length > width * height * 4;
        if (texture.Gpu != 0 && !hasMipmaps && texture.GpuSize == (width, height))
            Platform.Renderer.Update(texture.Gpu, 0, 0, width, height, pixels);
        else
        {
            if (texture.Gpu != 0)
                Free(texture.Gpu);
            texture.Gpu = Platform.Renderer.Texture(width, height, pixels, texture.Wrap, texture.Filter);
            texture.GpuSize = (width, height);
        }
        texture.Arrived();
    }

    /// <summary>Frees an unreferenced texture or mesh. Any thread may call.</summary>
    public static void Free(int gpu) => s_free.Enqueue(gpu);

    /// <summary>The beginning of a frame's drawing.</summary>
    public static void Begin()
    {
        while (s_free.TryDequeue(out int gpu))
            Platform.Renderer.Free(gpu);
        s_left = s_wereDeferred ? int.MaxValue : MaxBytesPerFrame;
        s_wereDeferred = AreDeferred;
    }

    /// <summary>Ids of the old renderer mean nothing to a new one.</summary>
    public static void Reset()
    {
        s_free.Clear();
        s_blank = s_white = 0;
        s_wereDeferred = false;
    }
}
