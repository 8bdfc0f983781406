using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The functions of OpenGL 3.3 that the renderer calls, found when a window is open. `DepthBits` includes the stencil: it shares
/// the depth buffer's memory, and clearing only one is slow.</summary>
static unsafe class Gl
{
    public const uint
        Triangles = 0x0004, Zero = 0, One = 1, SourceAlpha = 0x0302, OneMinusSourceAlpha = 0x0303, TargetColor = 0x0306,
        SecondColor = 0x88F9, LessOrEqual = 0x0203, Front = 0x0404, Back = 0x0405, CullFace = 0x0B44, DepthTest = 0x0B71, Blend = 0x0BE2,
        ScissorTest = 0x0C11, Texture2D = 0x0DE1, UnsignedByte = 0x1401, UnsignedInt = 0x1405, Float = 0x1406, Rgba = 0x1908,
        Rgba8 = 0x8058, Rgba32F = 0x8814, Nearest = 0x2600, Linear = 0x2601, LinearMipmapNearest = 0x2701, MagFilter = 0x2800,
        MinFilter = 0x2801, WrapS = 0x2802, WrapT = 0x2803, Repeat = 0x2901, ClampToEdge = 0x812F, LodBias = 0x8501, Texture0 = 0x84C0,
        TextureBuffer = 0x8C2A, ArrayBuffer = 0x8892, ElementArrayBuffer = 0x8893, StreamDraw = 0x88E0, StaticDraw = 0x88E4,
        BufferSize = 0x8764, FragmentShader = 0x8B30, VertexShader = 0x8B31, CompileStatus = 0x8B81, LinkStatus = 0x8B82,
        Framebuffer = 0x8D40, ReadFramebuffer = 0x8CA8, DrawFramebuffer = 0x8CA9, Renderbuffer = 0x8D41,
        ColorAttachment = 0x8CE0, DepthAttachment = 0x8D00, Depth24 = 0x81A6,
        Vendor = 0x1F00, CardName = 0x1F01, CardMemory = 0x9048,
        ColorBit = 0x4000, DepthBits = 0x0100 | 0x0400, PackAlignment = 0x0D05, UnpackAlignment = 0x0CF5, UnpackRowLength = 0x0CF2;

    public static delegate* unmanaged<uint, void> Enable, Disable, DepthFunc, CullSide, Clear, ActiveTexture, BindVertexArray,
        EnableAttribute, UseProgram, CompileShader, LinkProgram, GenerateMipmap, DeleteShader;
    public static delegate* unmanaged<uint, uint, void> BlendFunc, BindTexture, BindBuffer, BindFramebuffer, BindRenderbuffer, AttachShader;
    public static delegate* unmanaged<uint, byte*> GetText;
    public static delegate* unmanaged<uint, int*, void> GetNumber;
    public static delegate* unmanaged<byte, void> DepthMask;
    public static delegate* unmanaged<byte, byte, byte, byte, void> ColorMask;
    public static delegate* unmanaged<float, float, float, float, void> ClearColor;
    public static delegate* unmanaged<int, int, int, int, void> Viewport, Scissor;
    public static delegate* unmanaged<double, double, void> DepthRange;
    public static delegate* unmanaged<uint, int, void> PixelStore;
    public static delegate* unmanaged<int, uint*, void> GenTextures, GenBuffers, GenVertexArrays, GenFramebuffers, GenRenderbuffers,
        DeleteTextures, DeleteBuffers, DeleteVertexArrays, DeleteFramebuffers, DeleteRenderbuffers;
    public static delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexImage;
    public static delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexSubImage;
    public static delegate* unmanaged<uint, int, uint, uint, void*, void> GetTexImage;
    public static delegate* unmanaged<uint, uint, int, void> TexParameter;
    public static delegate* unmanaged<uint, uint, float, void> TexParameterFloat;
    public static delegate* unmanaged<uint, uint, uint, void> TexBuffer;
    public static delegate* unmanaged<int, int, int, int, uint, uint, void*, void> ReadPixels;
    public static delegate* unmanaged<uint, nint, void*, uint, void> BufferData;
    public static delegate* unmanaged<uint, nint, nint, void*, void> GetBufferData;
    public static delegate* unmanaged<uint, int, uint, byte, int, nint, void> Attribute;
    public static delegate* unmanaged<uint, int, uint, int, nint, void> IntegerAttribute;
    public static delegate* unmanaged<uint, int, uint, nint, void> DrawElements;
    public static delegate* unmanaged<uint, int, int, void> DrawArrays;
    public static delegate* unmanaged<uint, uint> CreateShader;
    public static delegate* unmanaged<uint> CreateProgram;
    public static delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource;
    public static delegate* unmanaged<uint, uint, int*, void> GetShader, GetProgram, GetBuffer;
    public static delegate* unmanaged<uint, int, int*, byte*, void> GetShaderLog, GetProgramLog;
    public static delegate* unmanaged<uint, byte*, int> GetUniform;
    public static delegate* unmanaged<int, int, void> Uniform1I;
    public static delegate* unmanaged<int, float, void> Uniform1F;
    public static delegate* unmanaged<int, int, float*, void> Uniform4F;
    public static delegate* unmanaged<int, int, byte, float*, void> UniformMatrix;
    public static delegate* unmanaged<uint, uint, uint, uint, int, void> FramebufferTexture;
    public static delegate* unmanaged<uint, uint, uint, uint, void> FramebufferRenderbuffer;
    public static delegate* unmanaged<uint, int, uint, int, int, void> RenderbufferStorage;
    public static delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void> BlitFramebuffer;

    public static delegate* unmanaged<void> Flush;

    public static void Load()
    {
        nint library = OperatingSystem.IsWindows() ? NativeLibrary.Load("opengl32.dll")
            : OperatingSystem.IsMacOS() ? NativeLibrary.Load("/System/Library/Frameworks/OpenGL.framework/OpenGL")
            : NativeLibrary.Load("libGL.so.1");
        string asks = OperatingSystem.IsWindows() ? "wglGetProcAddress" : "glXGetProcAddressARB";
        var ask = NativeLibrary.TryGetExport(library, asks, out nint found) ? (delegate* unmanaged<byte*, nint>)found : null;

        // On Windows the lookup knows only functions after OpenGL 1.1, and returns small numbers for the others.
        nint Find(string name)
        {
            fixed (byte* text = System.Text.Encoding.ASCII.GetBytes(name + '\0'))
                return ask is not null && ask(text) is var place and (< 0 or > 3) ? place : NativeLibrary.GetExport(library, name);
        }

        Flush = (delegate* unmanaged<void>)Find("glFlush");
        Enable = (delegate* unmanaged<uint, void>)Find("glEnable");
        Disable = (delegate* unmanaged<uint, void>)Find("glDisable");
        DepthFunc = (delegate* unmanaged<uint, void>)Find("glDepthFunc");
        CullSide = (delegate* unmanaged<uint, void>)Find("glCullFace");
        Clear = (delegate* unmanaged<uint, void>)Find("glClear");
        ActiveTexture = (delegate* unmanaged<uint, void>)Find("glActiveTexture");
        BindVertexArray = (delegate* unmanaged<uint, void>)Find("glBindVertexArray");
        EnableAttribute = (delegate* unmanaged<uint, void>)Find("glEnableVertexAttribArray");
        UseProgram = (delegate* unmanaged<uint, void>)Find("glUseProgram");
        CompileShader = (delegate* unmanaged<uint, void>)Find("glCompileShader");
        LinkProgram = (delegate* unmanaged<uint, void>)Find("glLinkProgram");
        GenerateMipmap = (delegate* unmanaged<uint, void>)Find("glGenerateMipmap");
        DeleteShader = (delegate* unmanaged<uint, void>)Find("glDeleteShader");
        BlendFunc = (delegate* unmanaged<uint, uint, void>)Find("glBlendFunc");
        BindTexture = (delegate* unmanaged<uint, uint, void>)Find("glBindTexture");
        BindBuffer = (delegate* unmanaged<uint, uint, void>)Find("glBindBuffer");
        BindFramebuffer = (delegate* unmanaged<uint, uint, void>)Find("glBindFramebuffer");
        BindRenderbuffer = (delegate* unmanaged<uint, uint, void>)Find("glBindRenderbuffer");
        AttachShader = (delegate* unmanaged<uint, uint, void>)Find("glAttachShader");
        GetText = (delegate* unmanaged<uint, byte*>)Find("glGetString");
        GetNumber = (delegate* unmanaged<uint, int*, void>)Find("glGetIntegerv");
        DepthMask = (delegate* unmanaged<byte, void>)Find("glDepthMask");
        DepthRange = (delegate* unmanaged<double, double, void>)Find("glDepthRange");
        ColorMask = (delegate* unmanaged<byte, byte, byte, byte, void>)Find("glColorMask");
        ClearColor = (delegate* unmanaged<float, float, float, float, void>)Find("glClearColor");
        Viewport = (delegate* unmanaged<int, int, int, int, void>)Find("glViewport");
        Scissor = (delegate* unmanaged<int, int, int, int, void>)Find("glScissor");
        PixelStore = (delegate* unmanaged<uint, int, void>)Find("glPixelStorei");
        GenTextures = (delegate* unmanaged<int, uint*, void>)Find("glGenTextures");
        GenBuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenBuffers");
        GenVertexArrays = (delegate* unmanaged<int, uint*, void>)Find("glGenVertexArrays");
        GenFramebuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenFramebuffers");
        GenRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenRenderbuffers");
        DeleteTextures = (delegate* unmanaged<int, uint*, void>)Find("glDeleteTextures");
        DeleteBuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteBuffers");
        DeleteVertexArrays = (delegate* unmanaged<int, uint*, void>)Find("glDeleteVertexArrays");
        DeleteFramebuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteFramebuffers");
        DeleteRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteRenderbuffers");
        TexImage = (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)Find("glTexImage2D");
        TexSubImage = (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)Find("glTexSubImage2D");
        GetTexImage = (delegate* unmanaged<uint, int, uint, uint, void*, void>)Find("glGetTexImage");
        TexParameter = (delegate* unmanaged<uint, uint, int, void>)Find("glTexParameteri");
        TexParameterFloat = (delegate* unmanaged<uint, uint, float, void>)Find("glTexParameterf");
        TexBuffer = (delegate* unmanaged<uint, uint, uint, void>)Find("glTexBuffer");
        ReadPixels = (delegate* unmanaged<int, int, int, int, uint, uint, void*, void>)Find("glReadPixels");
        BufferData = (delegate* unmanaged<uint, nint, void*, uint, void>)Find("glBufferData");
        GetBufferData = (delegate* unmanaged<uint, nint, nint, void*, void>)Find("glGetBufferSubData");
        GetBuffer = (delegate* unmanaged<uint, uint, int*, void>)Find("glGetBufferParameteriv");
        Attribute = (delegate* unmanaged<uint, int, uint, byte, int, nint, void>)Find("glVertexAttribPointer");
        IntegerAttribute = (delegate* unmanaged<uint, int, uint, int, nint, void>)Find("glVertexAttribIPointer");
        DrawElements = (delegate* unmanaged<uint, int, uint, nint, void>)Find("glDrawElements");
        DrawArrays = (delegate* unmanaged<uint, int, int, void>)Find("glDrawArrays");
        CreateShader = (delegate* unmanaged<uint, uint>)Find("glCreateShader");
        CreateProgram = (delegate* unmanaged<uint>)Find("glCreateProgram");
        ShaderSource = (delegate* unmanaged<uint, int, byte**, int*, void>)Find("glShaderSource");
        GetShader = (delegate* unmanaged<uint, uint, int*, void>)Find("glGetShaderiv");
        GetProgram = (delegate* unmanaged<uint, uint, int*, void>)Find("glGetProgramiv");
        GetShaderLog = (delegate* unmanaged<uint, int, int*, byte*, void>)Find("glGetShaderInfoLog");
        GetProgramLog = (delegate* unmanaged<uint, int, int*, byte*, void>)Find("glGetProgramInfoLog");
        GetUniform = (delegate* unmanaged<uint, byte*, int>)Find("glGetUniformLocation");
        Uniform1I = (delegate* unmanaged<int, int, void>)Find("glUniform1i");
        Uniform1F = (delegate* unmanaged<int, float, void>)Find("glUniform1f");
        Uniform4F = (delegate* unmanaged<int, int, float*, void>)Find("glUniform4fv");
        UniformMatrix = (delegate* unmanaged<int, int, byte, float*, void>)Find("glUniformMatrix4fv");
        FramebufferTexture = (delegate* unmanaged<uint, uint, uint, uint, int, void>)Find("glFramebufferTexture2D");
        FramebufferRenderbuffer = (delegate* unmanaged<uint, uint, uint, uint, void>)Find("glFramebufferRenderbuffer");
        RenderbufferStorage = (delegate* unmanaged<uint, int, uint, int, int, void>)Find("glRenderbufferStorageMultisample");
        BlitFramebuffer = (delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>)Find("glBlitFramebuffer");
    }
}
