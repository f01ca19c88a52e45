namespace Movra.Engine.Widgets;

/// <summary>Knows which letters of a text stand for a small picture.</summary>
public interface IEmojiProvider
{
    /// <summary>The symbol whose letters begin at a place of the text, or null.</summary>
    EmojiSymbol? MatchEmoji(string text, int offset);
}
