namespace Movra.Game;

/// <summary>
/// Added to the scene in which a companion is shown. Limits the camera's view distance to the depth of that scene.
/// </summary>
public sealed class feiziModelSet : Component
{
    protected override void OnStarted() => Object.Need("PreviewCamera").Need<Camera>().Far = 10;
}
