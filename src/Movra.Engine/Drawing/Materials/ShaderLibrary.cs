namespace Movra.Engine.Drawing;

/// <summary>The shaders of the engine and the game, by name.</summary>
public sealed class ShaderLibrary
{
    private readonly Dictionary<string, Shader> _shaders = [];

    public ShaderLibrary()
    {
        // Shaders for widgets, and for effects placed between them.
        AddUnlit("Unlit/Transparent Colored", "flat.frag");
        AddUnlit("Widget", "plain.frag");
        AddUnlit("Transparent Colored with Border", "masked.frag");
        AddUnlit("MaskScreenCircle", "hole-circle.frag");
        AddUnlit("MaskScreenRect", "hole-rect.frag");
        AddUnlit("Unlit/Premultiplied Colored", "premultiplied.frag", BlendKind.Premultiplied);

        // Shaders for images and effects in the scene. Objects in front hide them.
        AddUnlit("Unlit/Transparent", "flat.frag", hasDepth: true);
        AddUnlit("Sprites/Dial", "dial.frag", hasDepth: true);
        foreach (var name in (string[])["Particles/Additive", "Mobile/Particles/Additive", "Particles/AdditiveMask"])
            AddUnlit(name, "glow.frag", BlendKind.Additive, hasDepth: true);

        // Shaders for models that have a colour for each vertex, with or without a texture.
        Add(new Shader("Lit", ReadLit("lit.vert"), ReadLit("lit.frag")));
        Add(new Shader(Shapes.Toon.SolidShader, ReadLit("toon.vert"), ReadLit("toon.frag")));
        Add(new Shader(Shapes.Toon.FadingShader, ReadLit("toon.vert"), "#define FADING\n" + ReadLit("toon.frag")));
        Add(new Shader("Unlit/Texture", ReadTextured("lit.vert"), ReadTextured("model.frag")));
        Add(new Shader("Unlit/TextureWithHue", ReadTextured("lit.vert"), ReadTextured("model.frag")));
        Add(new Shader("Unlit/Texture-Fade", ReadTextured("lit.vert"), ReadTextured("model.frag")) { RenderQueue = 3000,
            Blend = BlendKind.Alpha });
        Add(new Shader("Water", ReadLit("water.vert"), ReadLit("water.frag")) { IsDynamic = true });

        Add(new Shader("Sky", Read("sky.vert"), Read("sky.frag"))
        {
            RenderQueue = 2400, Cull = CullKind.None, DepthWrite = false, IsDynamic = true,
        });

        Add(new Shader("Height", ReadLit("height.vert"), Read("height.frag"))
        {
            Blend = BlendKind.Min, DepthTest = false, DepthWrite = false,
        });
        AddFullscreen("Blur", "blur.frag");
        AddFullscreen("Average", "average.frag", BlendKind.Alpha);
        AddFullscreen("Kept", "kept.frag", hasDepth: true);
        AddFullscreen("Over", "over.frag", BlendKind.Premultiplied);
    }

    public static ShaderLibrary Current => GameHost.Current.GetService<ShaderLibrary>();

    public IEnumerable<string> Names => _shaders.Keys;

    public void Add(Shader shader) => _shaders[shader.Name] = shader;

    public Shader Find(string name)
    {
        if (_shaders.TryGetValue(name, out var shader))
            return shader;
        Log.Error($"there is no shader {name}");
        return _shaders[name] = _shaders["Unlit/Transparent Colored"];
    }

    /// <summary>Reads the source code of one of the engine's shader files.</summary>
    public static string Read(string file)
    {
        using var stream = typeof(ShaderLibrary).Assembly.GetManifestResourceStream("shaders/" + file)
            ?? throw new FileNotFoundException($"the engine has no shader file {file}");
        return new StreamReader(stream).ReadToEnd();
    }

    private static string ReadLit(string file) => Read("lit.glsl") + Read(file);

    private static string ReadTextured(string file) => "#define TEXTURED\n" + ReadLit(file);

    /// <summary>Adds a shader that processes a whole image.</summary>
    private void AddFullscreen(string name, string fragment, BlendKind blend = BlendKind.None, bool hasDepth = false) =>
        Add(new Shader(name, Read("fill.vert"), Read(fragment))
        {
            Blend = blend,
            Cull = CullKind.None,
            DepthTest = hasDepth,
            DepthWrite = hasDepth,
        });

    private void AddUnlit(string name, string fragment, BlendKind blend = BlendKind.Alpha, bool hasDepth = false) =>
        Add(new Shader(name, Read("flat.glsl") + Read("flat.vert"), Read("flat.glsl") + Read(fragment))
        {
            RenderQueue = 3000,
            Blend = blend,
            Cull = CullKind.None,
            DepthTest = hasDepth,
            DepthWrite = false,
        });
}
