namespace Movra.Game;

/// <summary>A background that reaches below its parent.</summary>
public sealed class XFixedButtomCloseGroupBgHeight() : EdgeFitter(sides: 0, bottom: 100, top: 0);
