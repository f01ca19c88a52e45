namespace Movra.Game;

/// <param name="TextKey">The localization key of the tab's label.</param>
/// <param name="RedPointKey">The key of the tab's badge; empty for a tab without a badge.</param>
public sealed record EventTab(string Name, string Icon, string TextKey, string RedPointKey = "");
