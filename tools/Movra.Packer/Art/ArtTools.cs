using System.Collections.Concurrent;
using System.Text.Json;
using SkiaSharp;

namespace Movra.Packer.Art;

/// <summary>The icon set and the fonts, read when a drawing first asks for them.</summary>
public sealed class ArtTools(string packages, IReadOnlyDictionary<string, string> fonts) : IDisposable
{
    private readonly Lazy<JsonDocument> _icons =
        new(() => JsonDocument.Parse(File.ReadAllBytes(Path.Combine(packages, "@iconify-json/game-icons/icons.json"))));
    private readonly ConcurrentDictionary<string, SKTypeface?> _faces = new();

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

    public void Dispose()
    {
        if (_icons.IsValueCreated)
            _icons.Value.Dispose();
        foreach (var face in _faces.Values)
            face?.Dispose();
    }
}
