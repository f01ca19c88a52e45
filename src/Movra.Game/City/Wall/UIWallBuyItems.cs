/*
 * Sells durability items in two modes, told apart by the item's configured type: WALL_HP items are
 * bought for the player's own wall, UNION_BUILD_HP items go straight into an alliance building at
 * given map coordinates. OnStart creates the count selector, which Draw then sets up with the
 * limit, after storing the unit price and the durability per item. The selector's callback and Buy
 * combine those two fields with the selected number. Both modes end in OnBought, which closes the
 * window and passes the reply to the caller.
 */
namespace Movra.Game;

/// <summary>Sells items that repair the wall or a building of the alliance.</summary>
public class UIWallBuyItems : TroopScreen
{
    private const string Screen = "WallBuyItemsUI";

    private XNumSelectProcessBar m_countSelector = null!;
    /// <summary>
    /// Stays 0 if the item isn't sold here, the target is below 1 or the item has no effect. The 0
    /// hides "MyRes" and rules out the warning about exceeding the target.
    /// </summary>
    private int m_durabilityPerItem;
    private int m_unitPrice;

    public UIWallBuyItems() => modal = MODAL_TYPE.MODAL_WITH_BLUR;

    private string m_itemID => Args.GetString("item_id");

    private int TargetDurability => Args.GetInt("need_num");

    private JsonTree m_itemCfg => ConfigManager.GetConfig("item", m_itemID) ?? JsonTree.Empty;

    private enItemType m_itemType => (enItemType)m_itemCfg.GetInt("type");

    private bool IsForAlliance => m_itemType == enItemType.UNION_BUILD_HP;

    /// <summary>
    /// For an alliance building this is the number passed in when the screen was opened; for the
    /// player's wall it is read anew each time, so it can change while the screen is open.
    /// </summary>
    private int CurrentDurability => IsForAlliance ? Args.GetInt("cur_have") : City.WallDurability;

    /// <summary>The durability after the purchase.</summary>
    private int NewDurability => CurrentDurability + m_durabilityPerItem * m_countSelector.curNum;

    /// <param name="needNum">The durability to reach.</param>
    public static void ShowUI(string itemID, int needNum, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("need_num", needNum, "item_id", itemID, "cb", cb));

    /// <summary>Opens the screen for an alliance building at the given map coordinates.</summary>
    public static void ShowUI(string itemID, int cur_have, int needNum, int k, int x, int y, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI(
            Screen, JsonTree.Create("need_num", needNum, "item_id", itemID, "cur_have", cur_have, "k", k, "x", x,
                "y", y, "cb", cb));

    /// <summary>Returns how many items can be used without exceeding the needed durability.</summary>
    public static int GetNeedCount(int cur_have, int need_num, int per_num) =>
        per_num == 0 ? 0 : (int)Math.Floor((double)(need_num - cur_have) / per_num);

    protected override void OnStart()
    {
        base.OnStart();
        m_countSelector = Object.SetUpCountSelector();
        OnTap("use", Buy);
    }

    protected override void Draw()
    {
        var sale = ConfigManager.GetConfig("item_sell", m_itemID);
        // A missing row is only logged. Price and limit then fall back to 0, and the screen still
        // opens.
        if (sale is null)
            Log.Error("error item_sell not config " + m_itemID);
        var (currency, priceColumn, limitColumn) = IsForAlliance
            ? ("POINT_U", "POINT_U", "POINT_U_limit")
            : ("D", "D_purchase", "D_num_limit");
        // An item of any other type gets a price of 0 and a limit of 1, and Buy does nothing with
        // it.
        var isSold = IsForAlliance || m_itemType == enItemType.WALL_HP;
        var effect = m_itemCfg.GetSubJsonTree("effect", JsonTree.Empty);
        m_unitPrice = isSold ? sale?.GetInt(priceColumn) ?? 0 : 0;
        // Only the first entry of the effect is used, whatever its key. This has to be set before
        // the selector, whose suggested count and callback depend on it.
        m_durabilityPerItem = isSold && TargetDurability >= 1 && !effect.IsEmpty
            ? effect.GetInt(effect.Keys.First()) : 0;
        xWidget<Sprite>("SellIcon").SetSpriteName(currency);
        xSubObject("use").GetWidget<Sprite>("icon").SetSpriteName(currency);
        SetText("price", m_unitPrice);
        xWidget<XZubViewBox>("vb").SetItem(m_itemID, 0);
        SetText("itemName", Text(m_itemCfg.GetString("name")));
        SetActive("MyRes", m_durabilityPerItem > 0);
        xWidget<Sprite>("MyRes/icon").SetSpriteName(m_itemCfg.GetString("iconName"));
        var max = isSold ? sale?.GetInt(limitColumn) ?? 0 : 1;
        // The suggested count is rounded down so that it doesn't overshoot: from 250 to 1000 with
        // 200 per item is 3.75, so 3 items, which reach 850.
        m_countSelector.SetUpWithMinimumOne(
            max, GetNeedCount(CurrentDurability, TargetDurability, m_durabilityPerItem), () =>
            {
                SetText("diamondNum", m_unitPrice * m_countSelector.curNum);
                // Red marks a number above the target; hitting it exactly keeps the normal colour.
                SetText("resNeed", NewDurability > TargetDurability
                    ? $"[C83B3B]{NewDurability:N0}[-]/{TargetDurability:N0}"
                    : NumberFormat.Fraction(NewDurability, TargetDurability));
            });
    }

    private void Buy()
    {
        var count = m_countSelector.curNum;
        if (count == 0)
            ShowMessage("formation_noSelectN");
        else if (m_itemType == enItemType.WALL_HP)
        {
            // The purchase runs only from the confirmation's callback, with the count read when
            // the button was tapped.
            ConfirmPrice(m_unitPrice * count, ZubShopController.EUseDiamondTipFlag.BUY_ITEM_BOX,
                () => Items.BuyItems(m_itemID, count, OnBought, Vector3.Zero));
        }
        else if (IsForAlliance && m_durabilityPerItem > 0 && NewDurability > TargetDurability)
        {
            UIMgr.instance.ShowMessageBox(
                Text("msg_durability_beyond"), MessageBoxMode.CUSTOM_CLOSE,
                [Text("word_cancel"), Text("word_ok")], ["btn_lanse", "btn_lvse"], answer =>
                {
                    // 2 stands for the second label, "word_ok". Any other answer leaves the screen
                    // open and spends nothing.
                    if (answer.GetInt("btnIndex") == 2)
                        RepairAllianceBuilding(count);
                });
        }
        else if (IsForAlliance)
            RepairAllianceBuilding(count);
    }

    private void RepairAllianceBuilding(int count) => Player.GetWorldController()
        .REQ_GROUP_BUILD_ADD_HP(Args.GetInt("k"), Args.GetInt("x"), Args.GetInt("y"), m_itemID, count,
            e => OnBought(e.ps));

    private void OnBought(JsonTree reply)
    {
        // The callback is fetched before closing and invoked afterwards, so the caller gets the
        // reply when this window has already been told to close.
        var cb = Args.GetUIEventCallback("cb");
        CloseUI();
        cb?.Invoke(reply);
    }
}
