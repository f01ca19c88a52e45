namespace Movra.Game;

/// <summary>Limits how far the camera can see in the scene that shows a companion.</summary>
public sealed class feiziModelSet : Component
{
    protected override void OnStarted() => Object.Need("PreviewCamera").Need<Camera>().Far = 10;
}
