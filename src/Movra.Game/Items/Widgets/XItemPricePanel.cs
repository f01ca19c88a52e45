/*
 * Rebuilds the whole panel on each SetPrice call: it clears the layout, fills one row with the
 * positive sale prices, the item given in return and a preview of a random box, then lays
 * everything out last.
 */
namespace Movra.Game;

/// <summary>Lists what the player gets for selling an item.</summary>
public class XItemPricePanel : XUIBehaviour
{
    private const int MaxShownContents = 5;

    private static readonly (string Column, string Icon)[] s_salePrices =
    [
        ("sale_get_money", "Icon_coin"), ("sale_get_diamond", "Icon_diamond"), ("sale_get_stamina", "Icon_stamina"),
        ("sale_get_energy", "icon_energy"), ("sale_get_wood", "icon_wood"), ("sale_get_water", "icon_water"),
        ("sale_get_crystal", "icon_crystal"),
    ];

    public void SetPrice(JsonTree itemRow, int num = 1)
    {
        var panel = xWidget<XLayout>("CanGetPanel");
        panel.Clear();
        var layoutRow = panel.AddHorizontal().SetCSSTag("item_price");
        foreach (var (column, icon) in s_salePrices)
            if (itemRow.GetInt(column) is > 0 and var amountPerItem)
                Add<XIconCount>("Icon_value")?.SetIconCount(icon, amountPerItem * num, " X ");
        // Matches only a list of exactly two strings, id and count; a count that isn't an integer
        // makes int.Parse throw.
        if (itemRow.GetStringList("sale_get_item") is [var id, var count])
            Add<XItemCount>("item_count")?.SetItemCount(id, int.Parse(count, CultureInfo.InvariantCulture) * num);
        if (itemRow.GetStringList("random_box_item_list") is { Count: >= 3 } contents
            && Add<XViewboxList>("random_box_item_list")?.Object.GetComponent<XList>() is { } list)
        {
            // Each content takes three strings, id first: 7 strings give 7 / 3 = 2 entries, read
            // at indexes 0 and 3, and 18 strings give 6, cut to 5.
            list.Resize(Math.Min(contents.Count / 3, MaxShownContents));
            for (var i = 0; i < list.count; i++)
                list[i].Object.GetComponentInChildren<XViewBox>()?.SetItem(contents[i * 3]);
        }
        panel.Layout();

        T? Add<T>(string style) where T : class
        {
            layoutRow.AddWidget(style, out var widget);
            return widget != null ? widget.Object.GetComponentInChildren<T>() : null;
        }
    }
}
