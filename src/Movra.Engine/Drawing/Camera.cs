using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>
/// Looks along its object's forward axis. Viewport points range from (0, 0) at the lower left to (1, 1) at the upper
/// right, and their z is the distance from the camera. Screen points are in pixels from the lower left corner.
/// </summary>
[TemplateKind("camera")]
public sealed partial class Camera : Component
{
    /// <summary>Position in the drawing order of cameras. Lower values are drawn first.</summary>
    public int Depth { get; set; }

    /// <summary>
    /// The layers that the camera draws, as a bit mask. The default is all except the layer of widgets, which have
    /// their own camera.
    /// </summary>
    public int CullingMask { get; set; } = ~(1 << Layers.UI);

    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of the view in world units. Used if the camera is orthographic.</summary>
    public float OrthographicSize { get; set; } = 1;

    /// <summary>Vertical angle of view in degrees. Used unless the camera is orthographic.</summary>
    public float FieldOfView { get; set; } = 47;

    public float Near { get; set; } = 0.1f;

    public float Far { get; set; } = 200;

    /// <summary>Ratio of width to height; 0 uses that of the window or target.</summary>
    public float FixedAspect { get; set; }

    [NotInTemplate]
    public float Aspect => FixedAspect > 0 ? FixedAspect : (float)PixelWidth / PixelHeight;

    public Matrix4x4 View =>
        Matrix4x4.CreateLookAtLeftHanded(Transform.Position, Transform.Position + Transform.Forward, Transform.Up);

    public Matrix4x4 Projection => IsOrthographic
        ? Matrix4x4.CreateOrthographicLeftHanded(2 * OrthographicSize * Aspect, 2 * OrthographicSize, Near, Far)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * Rotations.RadiansPerDegree, Aspect, Near, Far);

    public Vector3 WorldToViewport(Vector3 point)
    {
        var local = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(local, 1), Projection);
        var w = clip.W == 0 ? 1 : clip.W;
        return new Vector3(clip.X / w / 2 + 0.5f, clip.Y / w / 2 + 0.5f, local.Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var halfHeight = IsOrthographic ? OrthographicSize
            : MathF.Tan(FieldOfView * Rotations.RadiansPerDegree / 2) * point.Z;
        var local = new Vector3((point.X * 2 - 1) * halfHeight * Aspect, (point.Y * 2 - 1) * halfHeight, point.Z);
        return Transform.Position + Transform.TransformDirection(local);
    }

    public Ray ScreenPointToRay(Vector2 pixel)
    {
        var app = GameHost.Current.Application;
        return ViewportPointToRay(new Vector2(pixel.X / app.ScreenWidth, pixel.Y / app.ScreenHeight));
    }

    public Ray ViewportPointToRay(Vector2 point)
    {
        var nearPoint = ViewportToWorld(new Vector3(point, Near));
        var farPoint = ViewportToWorld(new Vector3(point, Near + 1));
        return new Ray(nearPoint, Vector3.Normalize(farPoint - nearPoint));
    }
}
