namespace Movra.Engine.Widgets;

/// <summary>Shows its label's text letter by letter.</summary>
public sealed class Typewriter : Component
{
    private float _shownLetters;

    public float LettersPerSecond { get; set; } = 30;

    /// <summary>Called when the whole text is shown.</summary>
    [NotInTemplate]
    public Action? Finished { get; set; }

    public bool IsTyping { get; private set; }

    private Label? Label => Object.GetComponent<Label>();

    /// <summary>Types the label's text again from the beginning.</summary>
    public void Restart()
    {
        _shownLetters = 0;
        IsTyping = true;
        if (Label is { } label)
            label.ShownLetterCount = 0;
    }

    /// <summary>Shows the rest of the text at once.</summary>
    public void Finish()
    {
        if (!IsTyping)
            return;
        IsTyping = false;
        if (Label is { } label)
            label.ShownLetterCount = int.MaxValue;
        Finished?.Invoke();
    }

    protected internal override void OnEnabled() => Restart();

    protected internal override void OnFrame()
    {
        if (!IsTyping || Label is not { } label)
            return;
        _shownLetters += LettersPerSecond * Time.RealDelta;
        label.ShownLetterCount = (int)_shownLetters;
        if (_shownLetters >= label.LetterCount)
            Finish();
    }
}
