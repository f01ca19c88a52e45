namespace Movra.Game;

/// <summary>Formats the text of a progress bar from the shown second and the duration in seconds.</summary>
public delegate string XProgressTextFormat(int cur, int max);
