/*
 * Checks the item table first, so an unknown id logs an error and leaves the earlier icon, number
 * and m_item_id in place.
 */
namespace Movra.Game;

/// <summary>An item's icon with a number.</summary>
public class XItemNums : XUIBehaviour
{
    public string m_item_id { get; private set; } = "";

    public void SetItem(string id, int count)
    {
        if (XItemIcon.FindItemRow(id, nameof(XItemNums)) is null)
            return;
        m_item_id = id;
        FindWidget<XItemIcon>("item_icon")?.SetItemId(id);
        Object.SetText("num", count);
    }
}
