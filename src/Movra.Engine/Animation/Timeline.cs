using System.Xml.Linq;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// A prepared animation of several objects, such as a camera flight around a monster. A <see cref="TimelinePlayer"/>
/// assigns an object to each track. Positions and rotations are relative to the object's parent and replace the
/// object's own.
/// </summary>
public sealed class Timeline(float length, IReadOnlyList<ClipTrack> tracks) : Asset
{
    /// <summary>Length in seconds.</summary>
    public float Length => length;

    public IReadOnlyList<ClipTrack> Tracks => tracks;

    /// <summary>
    /// Reads a file such as <c>&lt;timeline length="3"&gt;&lt;track moves="..." turns="..."/&gt;&lt;/timeline&gt;</c>.
    /// </summary>
    internal static Timeline Read(AssetFile file)
    {
        var root = TemplateXml.Read(file);
        var tracks = root.Elements("track")
            .Select(track => new ClipTrack(
                track.Attribute("of")?.Value
                    ?? "", Curve(track, "moves"), Curve(track, "turns"), Curve(track, "sizes")))
            .ToArray();
        var lastKeyTime = tracks.Max(t => (float?)t.EndTime) ?? 0;
        return new Timeline((float?)root.Attribute("length") ?? lastKeyTime, tracks);

        static VectorCurve? Curve(XElement track, string name) =>
            track.Attribute(name) is { } keys ? VectorCurve.Parse(keys.Value) : null;
    }
}
