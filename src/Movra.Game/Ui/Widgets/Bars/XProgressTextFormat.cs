namespace Movra.Game;

/// <summary>
/// Formats the text of a progress bar. For a bar that is a quarter full and takes 60 seconds, the arguments are 15 and
/// 60.
/// </summary>
public delegate string XProgressTextFormat(int filledSeconds, int totalSeconds);
