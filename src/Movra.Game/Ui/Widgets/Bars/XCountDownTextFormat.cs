namespace Movra.Game;

/// <summary>
/// Formats the text of a countdown bar from the filled part of the duration and the whole duration, both in seconds.
/// </summary>
public delegate string XCountDownTextFormat(int cur, int max);
