using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>
/// Asks how many of an item the player wants to get in exchange for another item. The callback makes the exchange.
/// </summary>
public class UIExchangeItems : ShopScreen
{
    private XNumSelectProcessBar m_countSelector = null!;

    public UIExchangeItems() => modal = MODAL_TYPE.MODAL_WITH_BLUR;

    /// <param name="cb">Receives the chosen number as "selectNums".</param>
    public static void ShowUI(
        string item_id, string consumeId, int initialCount, int maxNum, int unitPrice, UIEventCallback? cb,
        Vector3 pos = default)
    {
        if (item_id.Length == 0 || consumeId.Length == 0)
            Log.Error($"ExchangeItemsUI {item_id}  {consumeId}");
        else
            UIMgr.instance.ShowUI("ExchangeItemsUI", JsonTree.Create(
                "item_id", item_id, "consumeId", consumeId, "s_count", initialCount, "maxNum", maxNum,
                "unitPrice", unitPrice, "cb", cb, "pos", pos));
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_countSelector = Object.SetUpCountSelector();
        OnTap("use", () =>
        {
            if (m_countSelector.curNum < 1)
            {
                ShowMessage("formation_noSelectN");
                return;
            }
            Args.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("selectNums", m_countSelector.curNum));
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
        m_countSelector.minNum = 1;
        m_countSelector.SetNum(Args.GetInt("maxNum"), XNumSelectProcessBar.NumDisplayFormat.Num_MaxNum, () =>
            SetText("diamondNum", NumberFormat.Grouped(price * m_countSelector.curNum)));
        m_countSelector.SetNum(Args.GetInt("s_count"));
    }
}
