namespace Movra.Game;

/// <summary>A request for the cells around a given cell.</summary>
public readonly record struct ReqMapGridDataParam(int k, int x, int y, bool isFirstEnter);
