namespace Movra.Game;

/// <summary>A background that extends below its parent.</summary>
public sealed class XFixedButtomCloseGroupBgHeight() : EdgeFitter(sides: 0, bottom: 100, top: 0);
