namespace Movra.Game;

/// <summary>Marks a place in a scene for a group of monsters.</summary>
public sealed class SpawnGroupController : Component
{
    protected override void OnStarted() => Enabled = false;
}
