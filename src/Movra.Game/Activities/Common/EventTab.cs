namespace Movra.Game;

/// <param name="TextKey">The localization key of the tab's label.</param>
/// <param name="RedPointNode">The node of the tab's red point; empty if it has none.</param>
public sealed record EventTab(string Name, string Icon, string TextKey, string RedPointNode = "");
