namespace Movra.Game;

public static partial class WidgetEx
{
    /// <summary>Shows the localised text of a key. An empty key changes nothing.</summary>
    public static void SetTextKey(this Label? label, string? key)
    {
        if (label != null && !string.IsNullOrEmpty(key))
            label.Text = Localization.Get(key);
    }

    public static void SetTextKey(this Button? button, string? key) => FindLabel(button).SetTextKey(key);

    /// <summary>Sets the text of the first label on or below the button, if there is one.</summary>
    public static void SetText(this Button? button, string text)
    {
        if (FindLabel(button) is { } label)
            label.Text = text;
    }

    public static void SetInt(this Label? label, int n)
    {
        if (label != null)
            label.Text = n.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Returns a text like "2/5", with the owned number in red if it is too small.</summary>
    public static string FormatOwnedAndNeeded(long owned, long needed) =>
        owned < needed ? $"[C83B3B]{owned:N0}[-]/{needed:N0}" : NumberFormat.Fraction(owned, needed);

    private static Label? FindLabel(Button? button) =>
        button != null ? button.Object.GetComponentInChildren<Label>() : null;
}
