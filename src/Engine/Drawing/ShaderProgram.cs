using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>A linked pair of shaders and the locations of their uniforms.</summary>
sealed unsafe class ShaderProgram
{
    /// <summary>Texture unit of the joint matrices; the units below are for pictures.</summary>
    public const int JointUnit = TextureSlots.Count;

    readonly uint _id;

    /// <summary>Uniforms that change with each call. One that a program lacks is -1, which is harmless to set.</summary>
    public readonly int Model, Seen, Tint, Tiling, Pose, Grow, Drop;
    int _pass;
    readonly int _world, _view, _finish, _sun, _sunColour, _shade, _rim;

    public ShaderProgram(Shader shader, bool tuned)
    {
        _id = Gl.CreateProgram();
        string head = Shaders.Head(tuned);
        var (vertex, fragment) = Shaders.Of(shader);
        uint first = Compile(Gl.VertexShader, head + vertex), second = Compile(Gl.FragmentShader, head + fragment);
        Gl.AttachShader(_id, first);
        Gl.AttachShader(_id, second);
        Gl.LinkProgram(_id);
        int ok;
        Gl.GetProgram(_id, Gl.LinkStatus, &ok);
        if (ok == 0)
            throw new InvalidOperationException("Shaders do not fit together: " + LogOf(_id, program: true));
        Gl.DeleteShader(first);
        Gl.DeleteShader(second);
        Model = Place("model");
        Seen = Place("seen");
        Tint = Place("tint");
        Tiling = Place("tiling");
        Pose = Place("pose");
        Grow = Place("grow");
        Drop = Place("drop");
        (_world, _view, _finish) = (Place("world"), Place("view"), Place("finish"));
        _sun = Place("sun");
        _sunColour = Place("sunColour");
        _shade = Place("shade");
        _rim = Place("rimColour");
        Gl.UseProgram(_id);
        Gl.Uniform1I(Place("joints"), JointUnit);
        for (int i = 0; i < TextureSlots.Count; i++)
            Gl.Uniform1I(Place($"pictures[{i}]"), i);
    }

    /// <summary>Binds the program and, once a pass, sets the uniforms that all calls share.</summary>
    public void Use(in Pass pass, in Matrix4x4 world, int number)
    {
        Gl.UseProgram(_id);
        if (_pass == number)
            return;
        _pass = number;
        Set(_world, world);
        Set(_view, pass.View);
        Set(_sun, new(pass.Light.Direction, 0));
        Set(_sunColour, pass.Light.Colour);
        Set(_shade, pass.Light.Ambient);
        Set(_rim, pass.Light.Rim);
        Set(_finish, new(pass.Saturation, pass.Gain, 0, 0));
    }

    public static void Set(int place, in Matrix4x4 value)
    {
        fixed (Matrix4x4* first = &value)
            Gl.UniformMatrix(place, 1, 0, (float*)first);
    }

    public static void Set(int place, Vector4 value) => Gl.Uniform4F(place, 1, (float*)&value);

    int Place(string name)
    {
        fixed (byte* text = Encoding.ASCII.GetBytes(name + '\0'))
            return Gl.GetUniform(_id, text);
    }

    static uint Compile(uint kind, string source)
    {
        uint shader = Gl.CreateShader(kind);
        byte[] bytes = Encoding.ASCII.GetBytes(source);
        int length = bytes.Length, ok;
        fixed (byte* text = bytes)
            Gl.ShaderSource(shader, 1, &text, &length);
        Gl.CompileShader(shader);
        Gl.GetShader(shader, Gl.CompileStatus, &ok);
        return ok != 0 ? shader : throw new InvalidOperationException("A shader is broken: " + LogOf(shader, program: false));
    }

    static string LogOf(uint id, bool program)
    {
        byte* text = stackalloc byte[1000];
        int length;
        (program ? Gl.GetProgramLog : Gl.GetShaderLog)(id, 1000, &length, text);
        return Encoding.ASCII.GetString(text, length);
    }
}
