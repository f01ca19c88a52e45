namespace Movra.Game;

/// <summary>A cell of the battle grid: its column and its row.</summary>
public record struct XGridPos(int x, int z);
