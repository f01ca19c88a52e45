namespace Movra.Game;

/// <summary>
/// Shows the player's amounts of up to three resources. The objects "Item1" to "Item3" are the icons, and each contains
/// a label for the amount.
/// </summary>
public sealed class XTopResInfo : XUIBehaviour
{
    /// <summary>Passed instead of an amount that shouldn't change.</summary>
    private const int Unchanged = -1;

    public SceneObject? Item1 => Object.FindSubObject("Item1");

    public SceneObject? Item2 => Object.FindSubObject("Item2");

    public SceneObject? Item3 => Object.FindSubObject("Item3");

    /// <summary>Sets the icons by their sprite names, and hides the items whose name is null.</summary>
    public void SetResIcon(string? icon1, string? icon2, string? icon3)
    {
        Show(Item1, icon1);
        Show(Item2, icon2);
        Show(Item3, icon3);

        static void Show(SceneObject? item, string? icon)
        {
            item?.SetActive(icon != null);
            if (icon != null)
                item?.GetComponent<Sprite>().SetSpriteName(icon);
        }
    }

    /// <summary>
    /// Sets the amounts. -1 leaves an amount unchanged. The fourth is ignored, because there is no item for it.
    /// </summary>
    public void SetResValue(int value1, int value2, int value3, int value4 = Unchanged)
    {
        Show(Item1, value1);
        Show(Item2, value2);
        Show(Item3, value3);

        static void Show(SceneObject? item, int value)
        {
            if (value != Unchanged && item?.GetComponentInChildren<Label>() is { } amount)
                amount.Text = NumberFormat.Grouped(value);
        }
    }
}
