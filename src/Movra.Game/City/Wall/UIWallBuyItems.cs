namespace Movra.Game;

/// <summary>Sells items that repair the wall or a building of the alliance.</summary>
public class UIWallBuyItems : TroopScreen
{
    private const string Screen = "WallBuyItemsUI";

    private XNumSelectProcessBar m_numSelectBar = null!;
    private int m_perItemGetNum;
    private int perItemNeedDiamond;

    public UIWallBuyItems() => modal = MODAL_TYPE.MODAL_WITH_BLUR;

    private string m_itemID => Args.GetString("item_id");

    private int m_needNum => Args.GetInt("need_num");

    private JsonTree m_itemCfg => ConfigManager.GetConfig("item", m_itemID) ?? JsonTree.Empty;

    private enItemType m_itemType => (enItemType)m_itemCfg.GetInt("type");

    private bool IsForAlliance => m_itemType == enItemType.UNION_BUILD_HP;

    private int Durability => IsForAlliance ? Args.GetInt("cur_have") : City.WallDurability;

    /// <summary>The durability after the purchase.</summary>
    private int m_curNum => Durability + m_perItemGetNum * m_numSelectBar.curNum;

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
        m_numSelectBar = Object.SetUpCountSelector();
        OnTap("use", Buy);
    }

    protected override void Draw()
    {
        var sale = ConfigManager.GetConfig("item_sell", m_itemID);
        if (sale is null)
            Log.Error("error item_sell not config " + m_itemID);
        var (currency, price, limit) = IsForAlliance
            ? ("POINT_U", "POINT_U", "POINT_U_limit")
            : ("D", "D_purchase", "D_num_limit");
        var isSold = IsForAlliance || m_itemType == enItemType.WALL_HP;
        var effect = m_itemCfg.GetSubJsonTree("effect", JsonTree.Empty);
        perItemNeedDiamond = isSold ? sale?.GetInt(price) ?? 0 : 0;
        m_perItemGetNum = isSold && m_needNum >= 1 && !effect.IsEmpty ? effect.GetInt(effect.Keys.First()) : 0;
        xWidget<Sprite>("SellIcon").SetSpriteName(currency);
        xSubObject("use").GetWidget<Sprite>("icon").SetSpriteName(currency);
        SetText("price", perItemNeedDiamond);
        xWidget<XZubViewBox>("vb").SetItem(m_itemID, 0);
        SetText("itemName", Text(m_itemCfg.GetString("name")));
        SetActive("MyRes", m_perItemGetNum > 0);
        xWidget<Sprite>("MyRes/icon").SetSpriteName(m_itemCfg.GetString("iconName"));
        var max = isSold ? sale?.GetInt(limit) ?? 0 : 1;
        m_numSelectBar.SetUpWithMinimumOne(max, GetNeedCount(Durability, m_needNum, m_perItemGetNum), () =>
        {
            SetText("diamondNum", perItemNeedDiamond * m_numSelectBar.curNum);
            SetText("resNeed", m_curNum > m_needNum
                ? $"[C83B3B]{m_curNum:N0}[-]/{m_needNum:N0}"
                : NumberFormat.Fraction(m_curNum, m_needNum));
        });
    }

    private void Buy()
    {
        var count = m_numSelectBar.curNum;
        if (count == 0)
            ShowMessage("formation_noSelectN");
        else if (m_itemType == enItemType.WALL_HP)
        {
            ConfirmPrice(perItemNeedDiamond * count, ZubShopController.EUseDiamondTipFlag.BUY_ITEM_BOX,
                () => Items.BuyItems(m_itemID, count, OnBought, Vector3.Zero));
        }
        else if (IsForAlliance && m_perItemGetNum > 0 && m_curNum > m_needNum)
        {
            UIMgr.instance.ShowMessageBox(
                Text("msg_durability_beyond"), MessageBoxMode.CUSTOM_CLOSE,
                [Text("word_cancel"), Text("word_ok")], answer =>
                {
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
        var cb = Args.GetUIEventCallback("cb");
        CloseUI();
        cb?.Invoke(reply);
    }
}
