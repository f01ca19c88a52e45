using System.Globalization;
using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// How a model's template writes a clip: its name is the element's, its tracks are the elements in it. It becomes a
/// <see cref="Clip"/> when the template is loaded and is never part of a scene.
/// </summary>
[TemplateKind("clip")]
public sealed class ClipElement : Component
{
    /// <summary>Seconds; without it, up to the last key.</summary>
    public float Length { get; set; }

    public float Rate { get; set; } = 30;

    public bool Loop { get; set; }

    /// <summary>Calls on the way: "0.4 OnHit".</summary>
    public string[] Events { get; set; } = [];

    /// <summary>
    /// The poses that it runs through; those of one time lie upon each other: "0 Ready; 0.3 Lunge Thrust; 0.9 Ready".
    /// </summary>
    public string Poses { get; set; } = "";

    /// <summary>A pose that lies upon all of them.</summary>
    public string Keeps { get; set; } = "";

    internal Clip ToClip(string name, IReadOnlyList<ClipTrack> tracks)
    {
        var end = tracks.Max(t => (float?)t.EndTime) ?? 0;
        return new Clip(name, Length > 0 ? Length : end, Loop, tracks)
        {
            FrameRate = Rate,
            Events = [.. Events.Select(ReadEvent).OrderBy(e => e.Time)],
        };
    }

    private static ClipEvent ReadEvent(string text)
    {
        var blank = text.IndexOf(' ');
        return blank > 0
            && float.TryParse(text.AsSpan(0, blank), NumberStyles.Float, CultureInfo.InvariantCulture, out var time)
            ? new ClipEvent(time, text[(blank + 1)..].Trim())
            : throw new FormatException($"\"{text}\" is no event of a clip");
    }
}
