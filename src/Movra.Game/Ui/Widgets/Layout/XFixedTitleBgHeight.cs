namespace Movra.Game;

/// <summary>A background that extends above its parent.</summary>
public sealed class XFixedTitleBgHeight() : EdgeFitter(sides: 0, bottom: 0, top: 100);
