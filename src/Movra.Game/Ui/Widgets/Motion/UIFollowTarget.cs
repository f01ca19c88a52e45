namespace Movra.Game;

/// <summary>Keeps a widget slightly above the position in the window at which an object of the scene appears.</summary>
public sealed class UIFollowTarget : Component
{
    private const float PixelsAbove = 20;

    public SceneObject? target { get; set; }

    protected override void OnStarted()
    {
        if (target != null)
        {
            Follow(target);
            return;
        }
        Log.Error($"{Object.Path}: Expected to have 'target' set to a valid transform");
        Enabled = false;
    }

    protected override void OnLateFrame()
    {
        if (target != null)
            Follow(target);
    }

    private void Follow(SceneObject followedObject)
    {
        if (GlobalManager.mainCamera is not { } camera)
            return;
        var point = camera.WorldToViewport(followedObject.GetPosition());
        point.Y += PixelsAbove / camera.PixelHeight;
        Object.SetPosition(GlobalManager.uiCamera.ViewportToWorld(point));
    }
}
