namespace Engine;

/// <summary>The shader programs.</summary>
enum Shader
{
    /// <summary>One texture; the same in greyscale; up to two, four or eight textures, selected per vertex.</summary>
    Picture, GreyPicture, TwoPictures, FourPictures, EightPictures,
    /// <summary>A textured, skinned mesh.</summary>
    Cloth,
    Figure, Ink, Rim, Flat, Edge, Mask, Shadow,
    /// <summary>Figures and shadows from the software rasteriser.</summary>
    Layer,
    /// <summary>The ground, as it was drawn before.</summary>
    Copy,
}

/// <summary>The GLSL sources.</summary>
static class Shaders
{
    public static (string Vertex, string Fragment) Of(Shader shader) => shader switch
    {
        Shader.Picture => (PlainVertex,
            "in vec2 t; in vec4 c; uniform sampler2D palette; out vec4 o; void main() { o = done(texture(palette, t) * c); }"),
        Shader.GreyPicture => (PlainVertex, GreyFragment),
        Shader.TwoPictures => (PlainVertex, PicturesFragment(2)),
        Shader.FourPictures => (PlainVertex, PicturesFragment(4)),
        Shader.EightPictures => (PlainVertex, PicturesFragment(8)),
        Shader.Cloth => (FigureVertex, ClothFragment),
        Shader.Figure => (FigureVertex, FigureFragment),
        Shader.Ink => (FigureVertex, InkFragment),
        Shader.Rim => (FigureVertex, RimFragment),
        Shader.Flat or Shader.Edge => (FigureVertex, FlatFragment),
        Shader.Mask => (FigureVertex, "out vec4 o; void main() { o = vec4(1.0); }"),
        Shader.Copy => (WholeVertex,
            "uniform sampler2D palette; out vec4 o; void main() { o = texelFetch(palette, ivec2(gl_FragCoord.xy), 0); }"),
        Shader.Shadow => (WholeVertex, ShadowFragment),
        _ => (WholeVertex, LayerFragment),
    };

    /// <summary>The beginning of each program. Most cameras leave colours as they are; `TUNED` programs change them.</summary>
    public static string Head(bool tuned) => "#version 330 core\n" + (tuned ? "#define TUNED\n" : "") + """
        #ifdef TUNED
        uniform vec4 finish;                                       // saturation, gain
        vec3 hue(vec3 c) { return mix(vec3(dot(c, vec3(0.30, 0.59, 0.11))), c, finish.x); }
        vec4 done(vec4 o) { return vec4(hue(o.rgb) * finish.y, o.a); }
        #else
        vec3 hue(vec3 c) { return c; }
        vec4 done(vec4 o) { return o; }
        #endif

        """;

    /// <summary>Flat pictures: widgets, ground, particles.</summary>
    const string PlainVertex = """
        layout(location = 0) in vec3 place; layout(location = 1) in vec2 at; layout(location = 2) in vec4 color;
        layout(location = 3) in uvec2 kind;
        uniform mat4 seen; uniform vec4 tint; uniform vec4 tiling;
        out vec2 t; out vec4 c; flat out uvec2 k;
        void main() {
            t = at * tiling.xy + tiling.zw; t.y = 1.0 - t.y; k = kind;
            c = color * tint; c.rgb *= c.a;
            gl_Position = seen * vec4(place, 1.0);
        }
        """;

    const string GreyFragment = """
        in vec2 t; in vec4 c; uniform sampler2D palette; out vec4 o;
        void main() { o = texture(palette, t) * c; o = done(vec4(vec3(dot(o.rgb, vec3(0.30, 0.59, 0.11)) * 0.6), o.a)); }
        """;

    static string PicturesFragment(int slots) => $$"""
        in vec2 t; in vec4 c; flat in uvec2 k; uniform sampler2D pictures[{{slots}}]; out vec4 o;
        vec4 read() {
            {{string.Concat(Enumerable.Range(1, slots - 1).Select(i => $"if (k.x == {i}u) return texture(pictures[{i}], t);\n"))}}
            return texture(pictures[0], t);
        }
        void main() {
            o = read() * c;
            if (k.y != 0u) o.rgb = vec3(dot(o.rgb, vec3(0.30, 0.59, 0.11)) * 0.6);
            o = done(o);
        }
        """;

    /// <summary>Lights are given as the camera sees them (x right, y up, z away), so figures look alike in the world and in windows. The
    /// picture is a palette: its alpha says what a surface is made of (0 cloth, 1 metal, 2 glow, 3 painted mark, 4 skin).</summary>
    const string FigureVertex = """
        layout(location = 0) in vec3 place; layout(location = 1) in vec2 at; layout(location = 2) in vec4 color;
        layout(location = 4) in vec3 normal; layout(location = 5) in vec3 edge; layout(location = 6) in uvec4 bones;
        layout(location = 7) in vec4 shares;
        uniform mat4 model; uniform mat4 world; uniform mat4 view; uniform vec4 tint; uniform vec4 tiling;
        uniform int pose; uniform float grow; uniform float drop;
        uniform samplerBuffer joints; uniform sampler2D palette;
        out vec3 n; out vec4 c; out vec2 t; out float foot; flat out int kind;
        mat3x4 joint(uint i) { int j = pose
            + int(i) * 3; return mat3x4(texelFetch(joints, j), texelFetch(joints, j + 1), texelFetch(joints, j + 2)); }
        void main() {
            t = at * tiling.xy + tiling.zw; t.y = 1.0 - t.y;
            vec4 paint = texelFetch(palette, ivec2(t * vec2(textureSize(palette, 0))), 0);
            kind = int((1.0 - paint.a) * 16.0 + 0.5);
            c = vec4(paint.rgb, 1.0) * color * tint;
            vec3 p = place, away = edge; n = normal; foot = 1.0;
            if (pose >= 0) {
                mat3x4 m = joint(bones.x) * shares.x;
                if (shares.y > 0.0) m += joint(bones.y) * shares.y;
                if (shares.z > 0.0) m += joint(bones.z) * shares.z + joint(bones.w) * shares.w;
                p = vec4(place, 1.0) * m; n = vec4(normal, 0.0) * m; away = vec4(edge, 0.0) * m;
                foot = mix(0.86, 1.0, smoothstep(0.0, 1.0, p.y));  // darker near the ground, like a painted base
            }
            if (grow > 0.0) p += away * (kind == 2 || kind == 3 ? -0.009 : grow);
            vec4 w = model * vec4(p, 1.0);
            if (drop > 0.0) w = vec4(w.x - w.y * 0.444, 0.0, w.z + w.y * 0.055, 1.0);   // pressed onto the ground
            n = mat3(view) * (mat3(model) * n);
            gl_Position = world * w;
        }
        """;

    /// <summary>`Toon` does the same on the CPU: change both.</summary>
    const string FigureFragment = """
        in vec3 n; in vec4 c; in float foot; flat in int kind; out vec4 o;
        uniform vec4 sun; uniform vec4 sunColour; uniform vec4 shade; uniform vec4 rimColour;
        void main() {
            if (kind == 2) { o = done(vec4(c.rgb * c.a, c.a)); return; }
            vec3 N = normalize(n), eye = vec3(0.0, 0.0, -1.0); float k = dot(N, sun.xyz) * 0.5 + 0.5;
            vec3 dark = c.rgb * (kind == 4 ? vec3(0.86, 0.68, 0.70) : shade.rgb);
            vec3 col = mix(dark, c.rgb, smoothstep(0.46, 0.50, k));
            col = mix(col, min(c.rgb * 1.10 + vec3(0.045, 0.035, 0.0), 1.0), smoothstep(0.80, 0.84, k));
            if (kind == 1) {                                       // a hard white spot and one darker band
                float h = dot(N, normalize(sun.xyz + eye)); col = mix(col, vec3(1.0, 0.99, 0.94), smoothstep(0.93, 0.95, h) * 0.85);
                col *= 1.0 - 0.22 * smoothstep(0.62, 0.66, k) * (1.0 - smoothstep(0.70, 0.74, k)); }
            float rim = smoothstep(0.58, 0.68, 1.0 - max(dot(N, eye), 0.0)) * smoothstep(0.40, 0.75, k);
            if (kind != 3) col += rimColour.rgb * rim * 0.30;
            o = done(vec4(col * foot * sunColour.rgb * c.a, c.a));
        }
        """;

    const string InkFragment = """
        in vec4 c; uniform vec4 sunColour; out vec4 o;
        void main() { o = done(vec4(c.rgb * vec3(0.27, 0.20, 0.26) * (0.5 + 0.5 * sunColour.rgb) * c.a, c.a)); }
        """;

    /// <summary>Transparent body, bright edge.</summary>
    const string RimFragment = """
        in vec3 n; in vec4 c; uniform vec4 tint; out vec4 o;
        void main() {
            float edge = smoothstep(0.25, 0.95, 1.0 - abs(normalize(n).z)), a = tint.a * (0.18 + 0.72 * edge);
            o = done(vec4(mix(c.rgb, tint.rgb, 0.3 + 0.7 * edge) * a, a));
        }
        """;

    const string FlatFragment = """
        uniform vec4 tint; out vec4 o;
        void main() { o = done(vec4(tint.rgb * tint.a, tint.a)); }
        """;

    /// <summary>A textured, skinned mesh.</summary>
    const string ClothFragment = """
        in vec2 t; uniform sampler2D palette; uniform vec4 tint; out vec4 o;
        void main() { o = done(texture(palette, t) * vec4(tint.rgb * tint.a, tint.a)); }
        """;

    /// <summary>One triangle over the whole picture.</summary>
    const string WholeVertex = """
        out vec2 t;
        void main() { t = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0; gl_Position = vec4(t * 2.0 - 1.0, 0.0, 1.0); }
        """;

    const string Shadowed = """
        vec3 shadowed(float share) { return mix(vec3(1.0), hue(vec3(0.50, 0.52, 0.68)), share * 0.85); }

        """;

    /// <summary>The shadows of all units were drawn into one mask; here they darken the ground, softly and never twice.</summary>
    const string ShadowFragment = Shadowed + """
        in vec2 t; uniform sampler2D mask; out vec4 o;
        void main() {
            vec2 d = 1.0 / vec2(textureSize(mask, 0)); float m = 0.0;
            m += texture(mask, t + d * vec2(-0.8, -0.4)).r + texture(mask, t + d * vec2(0.4, -0.8)).r;
            m += texture(mask, t + d * vec2(0.8, 0.4)).r + texture(mask, t + d * vec2(-0.4, 0.8)).r;
            o = vec4(shadowed(m * 0.25), 1.0);
        }
        """;

    /// <summary>The pictures are colours, the four bytes of each depth, and shadows. `keep` is what stays of the ground.</summary>
    const string LayerFragment = Shadowed + """
        in vec2 t; uniform sampler2D pictures[3]; uniform vec4 tiling;
        layout(location = 0, index = 0) out vec4 o; layout(location = 0, index = 1) out vec4 keep;
        void main() {
            ivec2 at = ivec2(t * tiling.xy);
            o = done(texelFetch(pictures[0], at, 0));
            keep = vec4(shadowed(texture(pictures[2], t * tiling.zw).a), 1.0) * (1.0 - o.a);
            uvec4 b = uvec4(texelFetch(pictures[1], at, 0) * 255.0 + 0.5);
            gl_FragDepth = min(uintBitsToFloat(b.x | b.y << 8 | b.z << 16 | b.w << 24), 1.0);
        }
        """;
}
