namespace Movra.Game;

/// <summary>Marks the position of a group of monsters in a scene.</summary>
public sealed class SpawnGroupController : Component
{
    protected override void OnStarted() => Enabled = false;
}
