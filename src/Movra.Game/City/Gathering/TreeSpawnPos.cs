namespace Movra.Game;

/// <summary>Marks a position where a resource grows.</summary>
public sealed class TreeSpawnPos : Component
{
    public enum enResType
    {
        Tree = 0,
        Rice = 1,
        Stone = 2,
    }

    public enResType type { get; set; }
}
