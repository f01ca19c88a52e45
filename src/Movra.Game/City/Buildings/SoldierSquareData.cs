namespace Movra.Game;

/// <summary>A square of soldiers on the parade ground.</summary>
/// <param name="number">Number of figures in the square, 1 to 9.</param>
public readonly record struct SoldierSquareData(SoldierType type, int number);
