namespace Movra.Game;

/// <summary>Keeps a widget right above something in the scene.</summary>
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

    private void Follow(SceneObject at)
    {
        if (GlobalManager.mainCamera is not { } camera)
            return;
        var point = camera.WorldToViewport(at.GetPosition());
        point.Y += PixelsAbove / camera.PixelHeight;
        Object.SetPosition(GlobalManager.uiCamera.ViewportToWorld(point));
    }
}
