using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>
/// Asks how many of an item the player wants to get in exchange for another item. The callback makes the exchange.
/// </summary>
public class UIExchangeItems : ShopScreen
{
    private XNumSelectProcessBar numSelectBar = null!;

    public UIExchangeItems() => modal = MODAL_TYPE.MODAL_WITH_BLUR;

    /// <param name="cb">Receives the chosen number as "selectNums".</param>
    public static void ShowUI(
        string item_id, string consumeId, int s_count, int maxNum, int unitPrice, UIEventCallback? cb,
        Vector3 pos = default)
    {
        if (item_id.Length == 0 || consumeId.Length == 0)
            Log.Error($"ExchangeItemsUI {item_id}  {consumeId}");
        else
            UIMgr.instance.ShowUI("ExchangeItemsUI", JsonTree.Create(
                "item_id", item_id, "consumeId", consumeId, "s_count", s_count, "maxNum", maxNum,
                "unitPrice", unitPrice, "cb", cb, "pos", pos));
    }

    protected override void OnStart()
    {
        base.OnStart();
        numSelectBar = Object.SetUpCountSelector();
        OnTap("use", () =>
        {
            if (numSelectBar.curNum < 1)
            {
                ShowMessage("formation_noSelectN");
                return;
            }
            Args.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("selectNums", numSelectBar.curNum));
            CloseUI();
        });
    }

    protected override void Draw()
    {
        var (item, icon, price) =
            (Args.GetString("item_id"), ItemIcon(Args.GetString("consumeId")), Args.GetInt("unitPrice"));
        SetText("price", NumberFormat.Grouped(price));
        Object.FillBox("vb", item, 0);
        SetText("itemName", ItemName(item));
        SetSprite("diamondIcon", icon);
        SetSprite("cost/icon", icon);
        numSelectBar.minNum = 1;
        numSelectBar.SetNum(Args.GetInt("maxNum"), XNumSelectProcessBar.NumDisplayFormat.Num_MaxNum, () =>
            SetText("diamondNum", NumberFormat.Grouped(price * numSelectBar.curNum)));
        numSelectBar.SetNum(Args.GetInt("s_count"));
    }
}
