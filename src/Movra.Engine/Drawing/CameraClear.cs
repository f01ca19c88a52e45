namespace Movra.Engine.Drawing;

/// <summary>What a camera wipes before it draws.</summary>
public enum CameraClear
{
    /// <summary>All, to the background colour.</summary>
    Color,

    /// <summary>Only depth: it draws on top of the cameras before it.</summary>
    Depth,
    Nothing,
}
