namespace Movra.Game;

/// <summary>Returns only those emoji of another provider that a filter accepts.</summary>
/// <param name="filter">Receives the text and the emoji, and returns whether to accept it.</param>
public sealed class FilterEmojiProvider(IEmojiProvider inner, Func<string, EmojiSymbol, bool> filter) : IEmojiProvider
{
    public EmojiSymbol? MatchEmoji(string text, int offset) =>
        inner.MatchEmoji(text, offset) is { } symbol && filter(text, symbol) ? symbol : null;
}
