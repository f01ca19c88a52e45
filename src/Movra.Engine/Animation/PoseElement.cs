using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// A pose for clips: positions and rotations of some joints. Each setting lists joints with their numbers, such as
/// "Hips 10 0 0; Head -5 0 0". The element never appears in a scene.
/// </summary>
[TemplateKind("pose")]
public sealed class PoseElement : Component
{
    /// <summary>Offsets of joints. When poses are combined, their offsets add up.</summary>
    public string Moves { get; set; } = "";

    /// <summary>
    /// Rotations in degrees, relative to the joint's parent. They replace the rotations of poses listed earlier.
    /// </summary>
    public string Turns { get; set; } = "";

    /// <summary>
    /// Rotations in degrees that are added to the joint's other rotations, including those of poses listed earlier.
    /// </summary>
    public string Bends { get; set; } = "";

    /// <summary>Directions in which limbs point, in the model's space. At rest, a limb points down.</summary>
    public string Aims { get; set; } = "";

    /// <summary>
    /// Directions in the model's space that turn a weapon. The first three numbers aim its tip (the joint's +z axis),
    /// and three optional ones aim its flat side (the -y axis).
    /// </summary>
    public string Holds { get; set; } = "";
}
