namespace Movra.Game;

/// <summary>Shows an item and, if the item is sold in gift offers, a link to them.</summary>
public class UIItemOutput : XUI
{
    private const string Screen = "ItemOutputUI";
    private const int GiftOfferType = 8;

    public UIItemOutput() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(string itemId) => UIMgr.instance.ShowUI(Screen, JsonTree.Create("itemId", itemId));

    /// <param name="specialType">8 for items that are sold in gift offers.</param>
    public static void ShowSpecial(string itemId, int specialType) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("itemId", itemId, "specialType", specialType));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var id = e.ps.GetString("itemId");
        xLabel("itemName").SetTextKey(ConfigManager.GetConfig("item", id)?.GetString("name"));
        xWidget<XZubViewBox>("vb").SetItem(id, 0);
        var list = xWidget<XList>("list");
        list.Resize(e.ps.GetInt("specialType") == GiftOfferType ? 1 : 0);
        if (list.count == 0)
            return;
        var row = list[0].Object;
        row.GetWidget<Label>("name").SetTextKey("get_way_28");
        row.GetWidget<Sprite>("icon").SetSpriteName("gift_icon");
        row.SetListener(() =>
        {
            UIStoredValueNew.Show();
            CloseUI();
        });
    }
}
