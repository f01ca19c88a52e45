using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>One part's movement within a <see cref="ClipElement"/>.</summary>
[TemplateKind("track")]
public sealed class TrackElement : Component
{
    /// <summary>The moved part's path.</summary>
    public string Of { get; set; } = "";

    public VectorCurve? Moves { get; set; }

    public VectorCurve? Turns { get; set; }

    /// <summary>What its size is multiplied by.</summary>
    public VectorCurve? Sizes { get; set; }
}
