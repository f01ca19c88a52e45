namespace Movra.Engine.Drawing;

/// <summary>How drawn colours mix with what is there.</summary>
public enum BlendKind
{
    None,
    Alpha,

    /// <summary>For colours that carry their alpha already, like those of a render texture.</summary>
    Premultiplied,
    Additive,
    Multiply,

    /// <summary>Keeps the smaller of both.</summary>
    Min,
}
