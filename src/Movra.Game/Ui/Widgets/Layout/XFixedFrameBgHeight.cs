namespace Movra.Game;

/// <summary>A background that extends above and below its parent.</summary>
public sealed class XFixedFrameBgHeight() : EdgeFitter(sides: 1, bottom: 100, top: 100);
