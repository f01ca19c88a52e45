namespace Movra.Game;

/// <summary>
/// Formats the text of a progress bar from the filled part of the duration and the whole duration, both in seconds.
/// </summary>
public delegate string XProgressTextFormat(int cur, int max);
