using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>The movement of one part in a <see cref="ClipElement"/>.</summary>
[TemplateKind("track")]
public sealed class TrackElement : Component
{
    /// <summary>Path of the moved part below the model; empty for the model itself.</summary>
    public string Of { get; set; } = "";

    /// <summary>Positions relative to the part's rest pose.</summary>
    public VectorCurve? Moves { get; set; }

    /// <summary>Rotations in degrees, relative to the part's rest pose.</summary>
    public VectorCurve? Turns { get; set; }

    /// <summary>Factors for the part's size.</summary>
    public VectorCurve? Sizes { get; set; }
}
