using System.Collections.Concurrent;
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
public sealed class ArtTools(string packages, IReadOnlyDictionary<string, string> fonts, string templates = "") : IDisposable
{
    private readonly Lazy<JsonDocument> _icons =
        new(() => JsonDocument.Parse(File.ReadAllBytes(Path.Combine(packages, "@iconify-json/game-icons/icons.json"))));
    private readonly ConcurrentDictionary<string, SKTypeface?> _faces = new();
    private GameHost? _host;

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
            throw ContentFault.At(element, string.Join("; ", issues));
        var model = template.Instantiate();
        if (((string?)element.Attribute("pose"))?.Split(' ') is [var clip, var share])
            foreach (var animator in model.GetComponentsInChildren<Animator>().Where(a => a.Play(clip)))
                animator.Step(animator.LengthOf(clip) * (1 + float.Parse(share, System.Globalization.CultureInfo.InvariantCulture)));
        var mesh = Mesh.Bake(model);
        EngineObject.Destroy(model);
        return mesh;
    }

    public void Dispose()
    {
        _host?.Dispose();
        if (_icons.IsValueCreated)
            _icons.Value.Dispose();
        foreach (var face in _faces.Values)
            face?.Dispose();
    }
}
