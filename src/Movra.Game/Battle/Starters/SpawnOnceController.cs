namespace Movra.Game;

/// <summary>Marks a place in a scene for one monster.</summary>
public sealed class SpawnOnceController : Component
{
    public string objectID = "1001";

    protected override void OnStarted() => Enabled = false;
}
