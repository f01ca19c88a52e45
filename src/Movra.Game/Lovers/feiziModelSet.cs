namespace Movra.Game;

/// <summary>On the scene in which a companion is shown: its camera sees no further than that scene reaches.</summary>
public sealed class feiziModelSet : Component
{
    protected override void OnStarted() => Object.Need("PreviewCamera").Need<Camera>().Far = 10;
}
