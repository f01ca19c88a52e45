/*
 * Finds an emoticon by comparing the text at an offset with sequences that are built once, when
 * the shared instance that ChatController gives to the labels is created.
 */
namespace Movra.Game;

/// <summary>Draws "{e1}" to "{e60}" as emoticons.</summary>
public sealed class DefaultEmojiProvider : IEmojiProvider
{
    private readonly EmojiSymbol[] m_symbols =
        [.. Enumerable.Range(1, ChatController.EmoticonCount)
            .Select(static id => new EmojiSymbol($"{{e{id}}}", $"emoji_{id}"))];

    public static DefaultEmojiProvider instance { get; } = new();

    public EmojiSymbol? MatchEmoji(string text, int offset)
    {
        // The closing brace is part of each sequence, so "{e1}" doesn't match "{e12}".
        if (offset < text.Length && text[offset] == '{')
            foreach (var symbol in m_symbols)
                if (text.AsSpan(offset).StartsWith(symbol.Sequence))
                    return symbol;
        return null;
    }
}
