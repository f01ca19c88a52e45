namespace Movra.Game;

/// <summary>Turns a march back, for an item or its price.</summary>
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
        var item = City.GetItemListByType(Args.GetInt("itemType")).FirstOrDefault();
        Reveal("ItemInfo", item != null);
        Reveal("UseItem", item != null);
        if (item == null)
            return;
        var id = item.GetString("id");
        var owned = Items.GetItemCount(item.GetString("id"));
        xWidget<XZubViewBox>("vb").SetItem(id, owned);
        Put("ItemName", Text(item.GetString("name")));
        Put("OwnItemNum", Text("alchemy_7", Figures.Grouped(owned)));
        Put("ItemDesc", Text(item.GetString("describe")));
        Put("BtnLbl", Text(owned < 1 ? "teleport_function_17" : "teleport_function_16"));
        Put("NeedResCoun", City.ItemIdGetItemSell(id));
        Reveal("cost", owned < 1);
        OnLeave("UseItem", () => World.ReqMarchRecall(Args.GetString("marchId"), id));
    }
}
