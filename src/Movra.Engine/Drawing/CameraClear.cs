namespace Movra.Engine.Drawing;

/// <summary>What a camera clears before it draws.</summary>
public enum CameraClear
{
    /// <summary>Colour and depth. The colour is replaced by the camera's background.</summary>
    Color,

    /// <summary>Only depth, so that the camera draws on top of what previous cameras have drawn.</summary>
    Depth,
    Nothing,
}
