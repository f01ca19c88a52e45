using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>The movement of one part in a <see cref="ClipElement"/>.</summary>
[TemplateKind("track")]
public sealed class TrackElement : Component
{
    /// <summary>Path of the moved part below the model; empty for the model itself.</summary>
    public string Of { get; set; } = "";

    public VectorCurve? Moves { get; set; }

    public VectorCurve? Turns { get; set; }

    /// <summary>Factors for the part's size.</summary>
    public VectorCurve? Sizes { get; set; }
}
