namespace Movra.Engine.Widgets;

/// <summary>Shows its label's text letter by letter.</summary>
public sealed class Typewriter : Component
{
    private float _shown;

    public float LettersPerSecond { get; set; } = 30;

    /// <summary>Runs when the whole text shows.</summary>
    [NotInTemplate]
    public Action? Finished { get; set; }

    public bool IsRunningText { get; private set; }

    private Label? Label => Object.GetComponent<Label>();

    /// <summary>Begins again with the text that the label has now.</summary>
    public void Restart()
    {
        _shown = 0;
        IsRunningText = true;
        if (Label is { } label)
            label.ShownLetters = 0;
    }

    /// <summary>Shows all of it at once.</summary>
    public void Finish()
    {
        if (!IsRunningText)
            return;
        IsRunningText = false;
        if (Label is { } label)
            label.ShownLetters = int.MaxValue;
        Finished?.Invoke();
    }

    protected internal override void OnEnabled() => Restart();

    protected internal override void OnFrame()
    {
        if (!IsRunningText || Label is not { } label)
            return;
        _shown += LettersPerSecond * Time.RealDelta;
        label.ShownLetters = (int)_shown;
        if (_shown >= label.LetterCount)
            Finish();
    }
}
