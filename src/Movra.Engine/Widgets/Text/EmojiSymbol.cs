namespace Movra.Engine.Widgets;

/// <summary>An emoji or another small image within a text.</summary>
/// <param name="Sequence">The characters that the image replaces.</param>
/// <param name="Sprite">The name of the sprite that is shown.</param>
public sealed record EmojiSymbol(string Sequence, string Sprite);
