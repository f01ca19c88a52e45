namespace Movra.Game;

/// <summary>
/// A sliding bar with two labels: "fixed_count" shows a text, "new_count" a number that counts up to its new value.
/// </summary>
public sealed class XSmoothMemorySlideBar : XSmoothSlideBar
{
    private XCounter? Counter => Object.FindWidget<XCounter>("new_count");

    public override void SetText(string text) => ShowText("fixed_count", text);

    public void SetTextTarget(int oldCount, int newCount, float time) =>
        ShowCounter(true)?.StartCount(oldCount, newCount, time);

    /// <summary>Shows the number but pauses its counting.</summary>
    public void Stop() => ShowCounter(false);

    /// <summary>Shows the number and continues its counting.</summary>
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
