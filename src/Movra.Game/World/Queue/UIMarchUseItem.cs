/*
 * Offers the first item of a given type for calling a march back. Draw shows how many the player
 * owns, or the price if there are none, and runs again when the bag changes. The tap sends the
 * march's id and the item's id.
 */
namespace Movra.Game;

/// <summary>Lets the player call a march back for an item or its price.</summary>
public class UIMarchUseItem : WorldScreen
{
    public static void Show(int itemType, string marchId) =>
        Open("MarchUseItemUI", "itemType", itemType, "marchId", marchId);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, BagPath);
    }

    protected override void Draw()
    {
        // Without an item of this type, the item's panel and the button are hidden and no other
        // text is set.
        var item = City.GetItemListByType(Args.GetInt("itemType")).FirstOrDefault();
        SetActive("ItemInfo", item != null);
        SetActive("UseItem", item != null);
        if (item == null)
            return;
        var id = item.GetString("id");
        var owned = Items.GetItemCount(item.GetString("id"));
        xWidget<XZubViewBox>("vb").SetItem(id, owned);
        SetText("ItemName", Text(item.GetString("name")));
        SetText("OwnItemNum", Text("alchemy_7", NumberFormat.Grouped(owned)));
        SetText("ItemDesc", Text(item.GetString("describe")));
        SetText("BtnLbl", Text(owned < 1 ? "teleport_function_17" : "teleport_function_16"));
        SetText("NeedResCoun", City.ItemIdGetItemSell(id));
        SetActive("cost", owned < 1);
        // The request is the same whether the item is owned or has to be paid for.
        CloseOnTap("UseItem", () => World.ReqMarchRecall(Args.GetString("marchId"), id));
    }
}
