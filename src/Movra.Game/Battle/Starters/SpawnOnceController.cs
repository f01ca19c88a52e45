namespace Movra.Game;

/// <summary>Marks the position of one monster in a scene.</summary>
public sealed class SpawnOnceController : Component
{
    public string objectID = "1001";

    protected override void OnStarted() => Enabled = false;
}
