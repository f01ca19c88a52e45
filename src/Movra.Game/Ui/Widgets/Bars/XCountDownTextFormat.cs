namespace Movra.Game;

/// <summary>Words how far a bar that counts down has come, in seconds.</summary>
public delegate string XCountDownTextFormat(int cur, int max);
