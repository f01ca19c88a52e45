namespace Movra.Engine.Drawing;

public sealed partial class DrawList
{
    /// <summary>With fewer corners than these, drawing them is quicker than putting a kept picture on the screen.</summary>
    private const int FewestKept = 6000;

    private long _stillState;
    private int _stillCorners;

    /// <summary>Finds the solid things that stand still, and a number that changes with the look of any of them.</summary>
    private void FindStill()
    {
        var frame = Time.Frame;
        (_stillState, _stillCorners) = (0, 0);
        foreach (var drawable in _drawables)
        {
            if (drawable is not MeshRenderer renderer)
                continue;
            renderer.Watch(frame);
            if (!renderer.IsKept)
                continue;
            _stillState = Mix(_stillState, renderer.LookState);
            _stillCorners += renderer.Mesh!.Triangles.Length;
        }
    }

    /// <summary>Brings the camera's kept picture up to date. False when it has none: then all has to be drawn.</summary>
    private bool KeepStill(Camera camera, in DrawContext context)
    {
        if (camera.Target != null || camera.Clear != CameraClear.Color || _stillCorners < FewestKept)
            return false;
        var state = Mix(Mix(_stillState, Lights.Current.LookState), HashCode.Combine(context.View, context.Projection, camera.CullingMask,
            camera.PixelWidth, camera.PixelHeight, camera.Background));
        var kept = camera.Kept;
        if (!kept.IsWorthIt(state))
            return false;
        if (!kept.Begin(camera.PixelWidth, camera.PixelHeight))
            return true;
        Clear(camera);
        SetView(context, kept.Offset);
        DrawVisible(context, Choice.Still);
        kept.End();
        return true;
    }

    internal static long Mix(long state, long next) => unchecked((state ^ next) * 0x100000001b3 + (next >> 17));
}
