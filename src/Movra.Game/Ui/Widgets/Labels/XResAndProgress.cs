namespace Movra.Game;

/// <summary>Marks a resource that is shown with a bar.</summary>
public sealed class XResAndProgress : XUIBehaviour;
