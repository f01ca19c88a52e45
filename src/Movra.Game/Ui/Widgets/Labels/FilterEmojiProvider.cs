namespace Movra.Game;

/// <summary>Offers only some of another provider's emoji.</summary>
/// <param name="filter">Tells which ones, by the text and the symbol.</param>
public sealed class FilterEmojiProvider(IEmojiProvider inner, Func<string, EmojiSymbol, bool> filter) : IEmojiProvider
{
    public EmojiSymbol? MatchEmoji(string text, int offset) =>
        inner.MatchEmoji(text, offset) is { } symbol && filter(text, symbol) ? symbol : null;
}
