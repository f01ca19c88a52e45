using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// How some joints stand, for clips to run through. Each setting lists joints with their numbers: "Hips 10 0 0; Head -5
/// 0 0". It is never part of a scene.
/// </summary>
[TemplateKind("pose")]
public sealed class PoseElement : Component
{
    /// <summary>Added to the moves of the poses below it.</summary>
    public string Moves { get; set; } = "";

    /// <summary>Degrees against the joint's parent.</summary>
    public string Turns { get; set; } = "";

    /// <summary>Degrees on top of what the poses below it say.</summary>
    public string Bends { get; set; } = "";

    /// <summary>Where in the model a limb points that hangs down at rest.</summary>
    public string Aims { get; set; } = "";

    /// <summary>
    /// Where in the model the joint's +z points and, with three more numbers, its -y: a weapon's tip and its flat side.
    /// </summary>
    public string Holds { get; set; } = "";
}
