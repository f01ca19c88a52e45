namespace Movra.Game;

/// <summary>
/// Shows an item in a box named "vb". A label named "value" shows how many the player has and how many are needed, such
/// as "(2/5)".
/// </summary>
public sealed class XItemNeed : XUIBehaviour
{
    public string item_id { get; set; } = "";

    /// <summary>How many are needed. Setting this property updates the widget.</summary>
    public int need_count
    {
        get;
        set
        {
            field = value;
            UpdateUI();
        }
    }

    public static int GetOwnedCount(string id) =>
        GlobalManager.main_actor?.FindPropController()?.GetInt("bagView.item_list." + id) ?? 0;

    public void UpdateUI()
    {
        if (Object == null || GlobalManager.main_actor == null)
            return;
        var owned = GetOwnedCount(item_id);
        if (FindWidget<Label>("value") is { } label)
        {
            label.Text = $"({owned:N0}/{need_count:N0})";
            label.Color = owned < need_count ? new Color(1, 0, 0) : Color.White;
        }
        FindWidget<XViewBox>("vb")?.SetItem(item_id);
    }
}
