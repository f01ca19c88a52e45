namespace Movra.Engine.Drawing;

/// <summary>How drawn colours are combined with those already in the target.</summary>
public enum BlendKind
{
    None,
    Alpha,

    /// <summary>For colours that are already multiplied by their alpha, like those of a render texture.</summary>
    Premultiplied,
    Additive,
    Multiply,

    /// <summary>Keeps the smaller value of each colour channel.</summary>
    Min,
}
