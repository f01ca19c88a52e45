namespace Movra.Engine.Drawing;

/// <summary>The shaders by name.</summary>
public sealed class ShaderLibrary
{
    private readonly Dictionary<string, Shader> _shaders = [];

    public ShaderLibrary()
    {
        // Widgets. Effects among them share their queue.
        Flat("Unlit/Transparent Colored", "flat.frag");
        Flat("Widget", "plain.frag");
        Flat("Transparent Colored with Border", "masked.frag");
        Flat("MaskScreenCircle", "hole-circle.frag");
        Flat("MaskScreenRect", "hole-rect.frag");
        Flat("Unlit/Premultiplied Colored", "premultiplied.frag", BlendKind.Premultiplied);

        // Pictures and effects in the scene, hidden by what stands before them.
        Flat("Unlit/Transparent", "flat.frag", hasDepth: true);
        Flat("Sprites/Dial", "dial.frag", hasDepth: true);
        foreach (var name in (string[])["Particles/Additive", "Mobile/Particles/Additive", "Particles/AdditiveMask"])
            Flat(name, "glow.frag", BlendKind.Additive, hasDepth: true);

        // Models, by their corners' colours, with or without a texture.
        Add(new Shader("Lit", Lit("lit.vert"), Lit("lit.frag")));
        Add(new Shader(Shapes.Toon.Solid, Lit("toon.vert"), Lit("toon.frag")));
        Add(new Shader(Shapes.Toon.Fading, Lit("toon.vert"), "#define FADING\n" + Lit("toon.frag")));
        Add(new Shader("Unlit/Texture", Textured("lit.vert"), Textured("model.frag")));
        Add(new Shader("Unlit/TextureWithHue", Textured("lit.vert"), Textured("model.frag")));
        Add(new Shader("Unlit/Texture-Fade", Textured("lit.vert"), Textured("model.frag")) { RenderQueue = 3000,
            Blend = BlendKind.Alpha });
        Add(new Shader("Water", Lit("water.vert"), Lit("water.frag")) { IsDynamic = true });

        Add(new Shader("Sky", Read("sky.vert"), Read("sky.frag"))
        {
            RenderQueue = 2400, Cull = CullKind.None, DepthWrite = false, IsDynamic = true,
        });

        Add(new Shader("Height", Lit("height.vert"), Read("height.frag"))
        {
            Blend = BlendKind.Min, DepthTest = false, DepthWrite = false,
        });
        Fill("Blur", "blur.frag");
        Fill("Average", "average.frag", BlendKind.Alpha);
        Fill("Kept", "kept.frag", hasDepth: true);
        Fill("Over", "over.frag", BlendKind.Premultiplied);
    }

    public static ShaderLibrary Current => GameHost.Current.Service<ShaderLibrary>();

    public IEnumerable<string> Names => _shaders.Keys;

    public void Add(Shader shader) => _shaders[shader.Name] = shader;

    public Shader Find(string name)
    {
        if (_shaders.TryGetValue(name, out var shader))
            return shader;
        Log.Error($"there is no shader {name}");
        return _shaders[name] = _shaders["Unlit/Transparent Colored"];
    }

    /// <summary>The source of one of the engine's own shader files.</summary>
    public static string Read(string file)
    {
        using var stream = typeof(ShaderLibrary).Assembly.GetManifestResourceStream("shaders/" + file)
            ?? throw new FileNotFoundException($"the engine has no shader file {file}");
        return new StreamReader(stream).ReadToEnd();
    }

    private static string Lit(string file) => Read("lit.glsl") + Read(file);

    private static string Textured(string file) => "#define TEXTURED\n" + Lit(file);

    /// <summary>Shaders that work on a whole picture.</summary>
    private void Fill(string name, string fragment, BlendKind blend = BlendKind.None, bool hasDepth = false) =>
        Add(new Shader(name, Read("fill.vert"), Read(fragment))
        {
            Blend = blend,
            Cull = CullKind.None,
            DepthTest = hasDepth,
            DepthWrite = hasDepth,
        });

    private void Flat(string name, string fragment, BlendKind blend = BlendKind.Alpha, bool hasDepth = false) =>
        Add(new Shader(name, Read("flat.glsl") + Read("flat.vert"), Read("flat.glsl") + Read(fragment))
        {
            RenderQueue = 3000,
            Blend = blend,
            Cull = CullKind.None,
            DepthTest = hasDepth,
            DepthWrite = false,
        });
}
