using SkiaSharp;

namespace Engine;

public enum Wrap { Clamp, Repeat }

/// <summary>`Smooth` uses mipmaps.</summary>
public enum Filter { Point, Linear, Smooth }

/// <summary>A picture on the GPU. Its pixels go there when it is first drawn.</summary>
public sealed class Texture : Asset
{
    /// <summary>Smaller pictures are decoded at once: a worker would cost more.</summary>
    const int LargestSide = 4096, Few = 64 * 64;

    static int s_count;

    /// <summary>A texture comes either from a file's bytes or from pixels that were set.</summary>
    byte[]? _encoded, _pixels;

    /// <summary>The file's pixels until they are uploaded. They lie outside the managed heap, which
    /// would keep their space for long.</summary>
    Task<SKData>? _decoded;
    bool _straight;
    int _isHeld = 1;

    public Texture(int width, int height) : this()
    {
        (Width, Height) = (Math.Clamp(width, 1, LargestSide), Math.Clamp(height, 1, LargestSide));
        _pixels = new byte[Width * Height * 4];
    }

    Texture() => Interlocked.Increment(ref s_count);

    /// <summary>The number of textures that hold memory.</summary>
    public static int Count => s_count;

    /// <summary>A blank texture, to be filled with `Update`.</summary>
    internal static Texture Empty(int width, int height, Filter filter) => new()
    {
        Width = width, Height = height, Filter = filter, IsNew = false,
        Gpu = Platform.Renderer.Texture(width, height, default, Wrap.Clamp, filter),
    };

    /// <summary>Replaces a part; x and y count from the upper left corner.</summary>
    internal void Update(int x, int y, int width, int height, ReadOnlySpan<byte> rgba) =>
        Platform.Renderer.Update(Gpu, x, y, width, height, rgba);

    Texture(byte[] encoded, SKImageInfo info, bool straight) : this()
    {
        _straight = straight;
        Take(encoded, info);
    }

    /// <summary>Decodes in the background; until then the texture draws nothing. With a hand-moved clock, and without a window, it is
    /// decoded only when its pixels are needed.</summary>
    void Take(byte[] encoded, SKImageInfo info)
    {
        _encoded = encoded;
        Width = info.Width;
        Height = info.Height;
        _pixels = null;
        _decoded = null;
        if (App.Options.Headless || !Assets.ReadsAhead)
            return;
        var form = Form(_straight);
        _decoded = MainThread.IsCurrent && Width * Height > Few
            ? Task.Run(() => PictureDecoder.WithMipmaps(encoded, form))
            : Task.FromResult(PictureDecoder.WithMipmaps(encoded, form));
    }

    ~Texture() => Free();

    public int Width { get; private set; }
    public int Height { get; private set; }

    public Wrap Wrap
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UploadAgain();
        }
    }

    public Filter Filter { get; set; } = Filter.Smooth;

    /// <summary>A file's picture goes to the GPU at half its size and a quarter of its memory: for one that
    /// is never shown larger than that.</summary>
    public bool IsHalved
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UploadAgain();
        }
    }

    /// <summary>The renderer's id for it; 0 before it was drawn.</summary>
    internal int Gpu { get; set; }
    internal (int Width, int Height) GpuSize { get; set; }

    /// <summary>Memory that is being made ready for its upload.</summary>
    internal DriverHeap.Room? Room { get; set; }

    /// <summary>It has pixels that are not uploaded yet. Without a window the renderer looks at none, so none need be decoded.</summary>
    internal bool IsWaiting => IsNew && (_pixels is not null || (_decoded?.IsCompleted ?? _encoded is not null));

    /// <summary>Those pixels, premultiplied unless they are data; a file's are followed by their mipmaps.</summary>
    internal ReadOnlySpan<byte> Waiting => Decoded is { } decoded ? decoded.AsSpan()[(SkipsLevel ? Width * Height * 4 : 0)..] : _pixels;

    /// <summary>The size of their first level.</summary>
    internal (int Width, int Height) WaitingSize => SkipsLevel ? (Width / 2, Height / 2) : (Width, Height);

    SKData? Decoded => _encoded is null || App.Options.Headless
        ? null
        : (_decoded ??= Task.FromResult(PictureDecoder.WithMipmaps(_encoded, Form(_straight)))).Result;

    bool SkipsLevel => IsHalved && Decoded is not null && Width > 1 && Height > 1;

    /// <summary>Called by the renderer after the upload; pixels that can be decoded again are dropped.</summary>
    internal void Arrived()
    {
        DropDecoded();
        IsNew = false;
    }

    /// <summary>Giving megabytes back to the system takes time too.</summary>
    void DropDecoded()
    {
        if (_decoded is { IsCompletedSuccessfully: true })
            Task.Run(_decoded.Result.Dispose);
        _decoded = null;
    }

    bool IsNew { get; set; } = true;

    /// <summary>Reads PNG or JPEG, detected by content; null when broken or too large. Any thread may call. Pictures whose alpha is data,
    /// not coverage, are read without premultiplying.</summary>
    public static Texture? FromBytes(byte[] bytes, bool straight = false)
    {
        if (Inspect(bytes) is not { } info)
            return null;
        return new Texture(bytes, info, straight);
    }

    /// <summary>Replaces the pixels and the size with those of another picture.</summary>
    public bool Replace(byte[] bytes)
    {
        if (Inspect(bytes) is not { } info)
            return false;
        Take(bytes, info);
        IsNew = true;
        return true;
    }

    /// <summary>For a file's picture whose upload depends on more than its pixels.</summary>
    void UploadAgain()
    {
        if (!IsNew && _encoded is not null)
            Replace(_encoded);
    }

    /// <summary>Uploads it before it is first drawn, so that it appears at once. False: this frame's upload budget is used
    /// up; call again in the next frame.</summary>
    public bool Prepare()
    {
        Textures.Of(this);
        return !IsNew || Textures.AreDeferred;
    }

    /// <summary>32 bits a pixel, red first, top row first.</summary>
    public byte[] Pixels() => (byte[]?)_pixels?.Clone() ?? PictureDecoder.Pixels(_encoded!, Form(_straight));

    public void SetPixels(ReadOnlySpan<byte> rgba)
    {
        if (rgba.Length != Width * Height * 4)
            throw new ArgumentException($"{Width} x {Height} pixels take {Width * Height * 4} bytes, not {rgba.Length}.");
        _pixels = rgba.ToArray();
        (_encoded, _decoded) = (null, null);
        IsNew = true;
    }

    /// <summary>Any thread may call.</summary>
    public byte[] ToPng() => Encode(SKEncodedImageFormat.Png, 100);

    /// <summary>Any thread may call.</summary>
    public byte[] ToJpeg(int quality) => Encode(SKEncodedImageFormat.Jpeg, quality);

    byte[] Encode(SKEncodedImageFormat format, int quality)
    {
        using var bitmap = new SKBitmap(Form(_straight));
        Pixels().CopyTo(bitmap.GetPixelSpan());
        using var data = bitmap.Encode(format, quality);
        return data.ToArray();
    }

    SKImageInfo Form(bool straight) => new(Width, Height, SKColorType.Rgba8888, straight ? SKAlphaType.Unpremul : SKAlphaType.Premul);

    static SKImageInfo? Inspect(byte[] bytes)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(bytes));
        return codec is { Info: { Width: > 0 and <= LargestSide, Height: > 0 and <= LargestSide } info } ? info : null;
    }

    private protected override void Free()
    {
        (_pixels, _encoded) = (null, null);
        DropDecoded();
        if (Interlocked.Exchange(ref _isHeld, 0) == 1)
            Interlocked.Decrement(ref s_count);
        if (Gpu != 0)
            Textures.Free(Gpu);
        Gpu = 0;
    }
}
