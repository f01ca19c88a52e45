using System.Globalization;
using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// A clip in a model's template. The element's name is the clip's name, and its <see cref="TrackElement"/> children are
/// the tracks. Loading the template converts the element to a <see cref="Clip"/>, so it never appears in a scene.
/// </summary>
[TemplateKind("clip")]
public sealed class ClipElement : Component
{
    /// <summary>Length in seconds; 0 means until the last key of the tracks.</summary>
    public float Length { get; set; }

    /// <summary>Frames per second.</summary>
    public float Rate { get; set; } = 30;

    public bool Loop { get; set; }

    /// <summary>Methods that the clip calls, each with the time in seconds before its name: "0.4 OnHit".</summary>
    public string[] Events { get; set; } = [];

    /// <summary>
    /// The poses that the clip passes through. Each group starts with its time in seconds, and its poses are combined:
    /// "0 Ready; 0.3 Lunge Thrust; 0.9 Ready".
    /// </summary>
    public string Poses { get; set; } = "";

    /// <summary>Poses that are added to every group in <see cref="Poses"/>.</summary>
    public string Keeps { get; set; } = "";

    internal Clip ToClip(string name, IReadOnlyList<ClipTrack> tracks)
    {
        var lastKeyTime = tracks.Max(t => (float?)t.EndTime) ?? 0;
        return new Clip(name, Length > 0 ? Length : lastKeyTime, Loop, tracks)
        {
            FrameRate = Rate,
            Events = [.. Events.Select(ReadEvent).OrderBy(e => e.Time)],
        };
    }

    private static ClipEvent ReadEvent(string text)
    {
        var space = text.IndexOf(' ');
        return space > 0
            && float.TryParse(text.AsSpan(0, space), NumberStyles.Float, CultureInfo.InvariantCulture, out var time)
            ? new ClipEvent(time, text[(space + 1)..].Trim())
            : throw new FormatException($"\"{text}\" is not a time and a method");
    }
}
