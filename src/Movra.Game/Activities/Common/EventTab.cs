namespace Movra.Game;

/// <param name="TextKey">The localization key of the tab's label.</param>
/// <param name="RedPointNode">The node of the tab's badge in the tree of red points; empty for a tab without a
/// badge.</param>
public sealed record EventTab(string Name, string Icon, string TextKey, string RedPointNode = "");
