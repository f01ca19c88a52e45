namespace Movra.Engine.Widgets;

/// <summary>Finds the characters of a text that stand for an emoji.</summary>
public interface IEmojiProvider
{
    /// <summary>Returns the emoji whose characters begin at an offset of the text, or null.</summary>
    EmojiSymbol? MatchEmoji(string text, int offset);
}
