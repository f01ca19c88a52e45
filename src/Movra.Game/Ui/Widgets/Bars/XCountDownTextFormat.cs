namespace Movra.Game;

/// <summary>Formats the text of a countdown bar from the shown second and the duration in seconds.</summary>
public delegate string XCountDownTextFormat(int cur, int max);
