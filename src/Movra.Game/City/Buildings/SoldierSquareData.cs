namespace Movra.Game;

/// <summary>A square of soldiers on the parade ground.</summary>
/// <param name="number">How many figures stand in it, 1 to 9.</param>
public readonly record struct SoldierSquareData(SoldierType type, int number);
