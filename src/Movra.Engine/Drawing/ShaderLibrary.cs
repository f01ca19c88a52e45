namespace Movra.Engine.Drawing;

/// <summary>The shaders by name.</summary>
public sealed class ShaderLibrary
{
    private readonly Dictionary<string, Shader> _shaders = [];

    public ShaderLibrary()
    {
        // Flat pictures. Effects and widgets share their queue.
        Flat("Unlit/Transparent Colored", "flat.frag");
        Flat("Widget", "widget.frag", vertex: "widget.vert");
        Flat("Transparent Colored with Border", "masked.frag");
        Flat("MaskScreenCircle", "hole-circle.frag");
        Flat("MaskScreenRect", "hole-rect.frag");
        Flat("Unlit/Premultiplied Colored", "premultiplied.frag", BlendKind.Premultiplied);
    }

    public static ShaderLibrary Current => GameHost.Current.Service<ShaderLibrary>();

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

    private void Flat(string name, string fragment, BlendKind blend = BlendKind.Alpha, string vertex = "flat.vert") => Add(new Shader(name, Read(vertex), Read(fragment))
    {
        RenderQueue = 3000,
        Blend = blend,
        Cull = CullKind.None,
        DepthTest = false,
        DepthWrite = false,
    });
}
