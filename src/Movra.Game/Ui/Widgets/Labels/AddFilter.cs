namespace Movra.Game;

/// <summary>Turns off the "doge" emoji in a label.</summary>
public sealed class AddFilter : Component
{
    protected override void OnStarted()
    {
        if (Object.GetComponent<Label>() is { } label && Label.DefaultEmoji is { } all)
            label.Emoji = new FilterEmojiProvider(all,
                static (_, symbol) => !symbol.Sequence.Contains("doge", StringComparison.Ordinal));
    }
}
