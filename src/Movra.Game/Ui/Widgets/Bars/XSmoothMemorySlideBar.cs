namespace Movra.Game;

/// <summary>
/// A sliding bar with a fixed text, "fixed_count", and a number that runs to its new value, "new_count".
/// </summary>
public sealed class XSmoothMemorySlideBar : XSmoothSlideBar
{
    private XCounter? Counter => Object.FindWidget<XCounter>("new_count");

    public override void SetText(string text) => ShowText("fixed_count", text);

    public void SetTextTarget(int oldCount, int newCount, float time) =>
        ShowCounter(true)?.StartCount(oldCount, newCount, time);

    /// <summary>Holds the number where it is.</summary>
    public void Stop() => ShowCounter(false);

    /// <summary>Lets the number run on.</summary>
    public void Open() => ShowCounter(true);

    private XCounter? ShowCounter(bool runs)
    {
        if (Counter is not { } counter)
            return null;
        counter.Object.SetActive(true);
        counter.Enabled = runs;
        return counter;
    }
}
