using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Xml.Linq;
using Movra.Engine;
using Movra.Engine.Animation;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>The icon set and the fonts, read when a drawing first asks for them.</summary>
public sealed class ArtTools(string packages, IReadOnlyDictionary<string, string> fonts, string templates, BakeCache baked)
    : IDisposable
{
    private readonly Lazy<JsonDocument> _icons =
        new(() => JsonDocument.Parse(File.ReadAllBytes(Path.Combine(packages, "@iconify-json/game-icons/icons.json"))));
    private readonly ConcurrentDictionary<string, SKTypeface?> _faces = new();
    private GameHost? _host;

    public BakeCache Baked => baked;

    /// <summary>An icon's outline on a field of 512 by 512, or null.</summary>
    public SKPath? Icon(string name)
    {
        if (!_icons.Value.RootElement.GetProperty("icons").TryGetProperty(name, out var icon))
            return null;
        // Every icon of the set is a single outline.
        var body = icon.GetProperty("body").GetString()!;
        var start = body.IndexOf(" d=\"", StringComparison.Ordinal) + 4;
        return SKPath.ParseSvgPathData(body[start..body.IndexOf('"', start)]);
    }

    public SKTypeface? Font(string name) =>
        _faces.GetOrAdd(name, n => fonts.TryGetValue(n, out var file) ? SKTypeface.FromFile(Path.Combine(packages, file)) : null);

    /// <summary>The template that stands in an element as one mesh, in its pose.</summary>
    public Mesh Model(XElement element)
    {
        _host ??= new GameHost(new HostOptions { ContentFolder = templates });
        var issues = new List<TemplateIssue>();
        var template = AssetStore.Current.Templates.Parse("model", new XElement("object", element.Elements()).ToString(), issues);
        if (issues.Count > 0)
            throw ContentException.At(element, string.Join("; ", issues));
        var model = template.Instantiate();
        if (((string?)element.Attribute("pose"))?.Split(' ') is [var clip, var share])
            foreach (var animator in model.GetComponentsInChildren<Animator>().Where(a => a.Play(clip)))
                Stand(animator, float.Parse(share, CultureInfo.InvariantCulture));
        else
            foreach (var animator in model.GetComponentsInChildren<Animator>().Where(a => a.Play(a.Idle)))
                Stand(animator, 0);

        var origin = model.Transform;
        if (element.Attribute("on") is { } on)
            origin = model.FindDeep(on.Value)?.Transform ?? throw ContentException.At(on, $"the model has no \"{on.Value}\"");
        var seen = Matrix4x4.CreateTranslation(-origin.Position) * Matrix4x4.CreateScale(1 / origin.WorldScale.Y);
        var builder = new MeshBuilder();
        foreach (var renderer in model.GetComponentsInChildren<MeshRenderer>(includeInactive: false))
        {
            builder.Matrix = renderer.Transform.LocalToWorld * seen;
            if (renderer is { Enabled: true, Mesh: { } mesh })
                builder.Add(renderer.ShaderName == "Toon" ? Marked(mesh) : mesh);
        }
        EngineObject.Destroy(model);
        return builder.ToMesh();
    }

    private static void Stand(Animator animator, float share)
    {
        // The first step ends the fade from the rest pose.
        animator.Step(1);
        animator.Time = animator.Current!.Length * share;
        animator.Step(0);
    }

    private static Mesh Marked(Mesh toon) =>
        new([.. toon.Vertices.ToArray().Select(v => v with { Uv = v.Uv with { X = ToonLight.Mark } })], toon.Triangles.ToArray());

    public void Dispose()
    {
        if (_host != null)
            baked.ForgetUnused();
        _host?.Dispose();
        if (_icons.IsValueCreated)
            _icons.Value.Dispose();
        foreach (var face in _faces.Values)
            face?.Dispose();
    }
}
