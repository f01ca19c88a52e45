namespace Movra.Game;

/// <summary>Marks the widget of a resource that is shown with a progress bar.</summary>
public sealed class XResAndProgress : XUIBehaviour;
