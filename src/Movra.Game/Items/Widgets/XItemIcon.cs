namespace Movra.Game;

/// <summary>Shows an item's icon on a sprite.</summary>
public class XItemIcon : XUIBehaviour
{
    public string m_item_id { get; private set; } = "";

    public void SetItemId(string id)
    {
        if (FindItemRow(id, nameof(XItemIcon)) is not { } row)
            return;
        m_item_id = id;
        Object.GetComponent<Sprite>().SetSpriteName(row.GetString("iconName"));
    }

    /// <summary>Returns the table row of an item. If there is none, logs an error and returns null.</summary>
    internal static JsonTree? FindItemRow(string id, string widgetName)
    {
        var row = ConfigManager.GetConfig("item", id);
        if (row is null)
            Log.Error(id.Length == 0 ? $"{widgetName} SetItemId is null " : $"{widgetName} SetItemId cfg is null {id}");
        return row;
    }
}
