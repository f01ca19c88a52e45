namespace Movra.Game;

/// <param name="Text">The key of its label.</param>
/// <param name="Node">Of its red point; empty for none.</param>
public sealed record EventTab(string Name, string Icon, string Text, string Node = "");
