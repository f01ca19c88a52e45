namespace Movra.Engine.Widgets;

/// <summary>A small picture within a text.</summary>
/// <param name="Sequence">The letters that it stands for.</param>
/// <param name="Sprite">The sprite that is shown.</param>
public sealed record EmojiSymbol(string Sequence, string Sprite);
