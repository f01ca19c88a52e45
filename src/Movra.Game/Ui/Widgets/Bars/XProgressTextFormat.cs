namespace Movra.Game;

/// <summary>Words how far a timed bar has come, in seconds.</summary>
public delegate string XProgressTextFormat(int cur, int max);
