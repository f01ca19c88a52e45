namespace Movra.Game;

/// <summary>A drop-down list of gem levels. A tap outside closes it.</summary>
public class XLevelChoice : XUIBehaviour
{
    /// <summary>Opens the list, or closes it if it is open.</summary>
    public void Toggle<T>(IEnumerable<T> levels, T current, Func<T, string> getName, Action<T> onSelected)
    {
        Object.SetActive(!Object.ActiveSelf);
        xSubObject("beside").SetListener(() => Object.SetActive(false));
        xWidget<XList>("Container").Fill(levels, (cell, level) =>
        {
            cell.SetText("Label", getName(level));
            cell.SetActive("check", Equals(level, current));
            cell.SetListener(() =>
            {
                Object.SetActive(false);
                onSelected(level);
            });
        });
    }

    // Closes the list together with its screen.
    protected override void OnDisabled()
    {
        Object.SetActive(false);
        base.OnDisabled();
    }
}
