namespace Movra.Engine.Drawing;

/// <summary>What a camera clears before it draws.</summary>
public enum CameraClear
{
    /// <summary>Depth and colour. The target is filled with the camera's background colour.</summary>
    Color,

    /// <summary>Only depth, so that the camera draws on top of what previous cameras have drawn.</summary>
    Depth,
    Nothing,
}
