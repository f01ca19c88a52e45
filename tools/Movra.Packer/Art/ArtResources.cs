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

/// <summary>
/// Provides drawings with icons, fonts and the meshes of models. The icon set and each font are loaded when they are
/// first needed.
/// </summary>
public sealed class ArtResources(string packageFolder, IReadOnlyDictionary<string, string> fonts, string templateFolder, BakeCache bakeCache)
    : IDisposable
{
    private readonly Lazy<JsonDocument> _icons =
        new(() =>
            JsonDocument.Parse(File.ReadAllBytes(Path.Combine(packageFolder, "@iconify-json/game-icons/icons.json"))));
    private readonly ConcurrentDictionary<string, SKTypeface?> _fontFaces = new();
    private GameHost? _host;

    public BakeCache BakeCache => bakeCache;

    /// <summary>Returns an icon's outline in a square of 512 units, or null if there is no such icon.</summary>
    public SKPath? FindIcon(string name)
    {
        if (!_icons.Value.RootElement.GetProperty("icons").TryGetProperty(name, out var icon))
            return null;
        // Extracts the SVG path. Every icon of the set has exactly one.
        var body = icon.GetProperty("body").GetString()!;
        var start = body.IndexOf(" d=\"", StringComparison.Ordinal) + 4;
        return SKPath.ParseSvgPathData(body[start..body.IndexOf('"', start)]);
    }

    public SKTypeface? FindFont(string name) =>
        _fontFaces.GetOrAdd(name, n => fonts.TryGetValue(n, out var file) ? SKTypeface.FromFile(Path.Combine(packageFolder, file)) : null);

    /// <summary>
    /// Instantiates the template inside an element and returns it as one mesh. The element's attributes "pose" and "on"
    /// select the pose and the origin.
    /// </summary>
    public Mesh BuildModel(XElement element)
    {
        _host ??= new GameHost(new HostOptions { ContentFolder = templateFolder });
        var issues = new List<TemplateIssue>();
        var template = AssetStore.Current.Templates.Parse("model", new XElement("object", element.Elements()).ToString(), issues);
        if (issues.Count > 0)
            throw ContentException.At(element, string.Join("; ", issues));
        var model = template.Instantiate();
        if (((string?)element.Attribute("pose"))?.Split(' ') is [var clip, var progress])
            foreach (var animator in model.GetComponentsInChildren<Animator>().Where(a => a.Play(clip)))
                SetPose(animator, float.Parse(progress, CultureInfo.InvariantCulture));
        else
            foreach (var animator in model.GetComponentsInChildren<Animator>().Where(a => a.Play(a.Idle)))
                SetPose(animator, 0);

        var origin = model.Transform;
        if (element.Attribute("on") is { } on)
            origin = model.FindDeep(on.Value)?.Transform ?? throw ContentException.At(on, $"the model has no \"{on.Value}\"");
        var toOrigin = Matrix4x4.CreateTranslation(-origin.Position) * Matrix4x4.CreateScale(1 / origin.WorldScale.Y);
        var builder = new MeshBuilder();
        foreach (var renderer in model.GetComponentsInChildren<MeshRenderer>(includeInactive: false))
        {
            builder.Matrix = renderer.Transform.LocalToWorld * toOrigin;
            if (renderer is { Enabled: true, Mesh: { } mesh })
                builder.Add(renderer.ShaderName == "Toon" ? MarkAsToon(mesh) : mesh);
        }
        EngineObject.Destroy(model);
        return builder.ToMesh();
    }

    private static void SetPose(Animator animator, float progress)
    {
        // Advances by a second first, which finishes the cross-fade from the rest pose.
        animator.Step(1);
        animator.Time = animator.CurrentClip!.Length * progress;
        animator.Step(0);
    }

    private static Mesh MarkAsToon(Mesh mesh) =>
        new([.. mesh.Vertices.ToArray().Select(v => v with { Uv = v.Uv with { X = ToonLight.ToonMarker } })], mesh.Triangles.ToArray());

    public void Dispose()
    {
        if (_host != null)
            bakeCache.DeleteUnused();
        _host?.Dispose();
        if (_icons.IsValueCreated)
            _icons.Value.Dispose();
        foreach (var face in _fontFaces.Values)
            face?.Dispose();
    }
}
