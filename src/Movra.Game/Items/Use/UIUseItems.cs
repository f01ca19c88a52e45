namespace Movra.Game;

/// <summary>Asks how many of an item to use. For resources and the wall, also shows the resulting amount.</summary>
public class UIUseItems : XUI
{
    private const string Screen = "UseItemsUI";
    private const string ResourceScreen = "UseResourceItemsUI";
    private const string WallDurabilityId = "wall_durability";

    private string m_itemID = "";
    private int m_count;
    private int m_needNum;
    private bool isUse;
    private UIEventCallback? cb;
    private string res_Id = "";
    private int m_perItemGetNum;
    private XNumSelectProcessBar m_numSelectBar = null!;

    public UIUseItems() => modal = MODAL_TYPE.MODAL_WITH_BLUR;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubCityController City => Player.GetZubCityController();

    private static int WallHp => City.WallDurability;

    /// <param name="count">How many of the item the player has.</param>
    /// <param name="needNum">How many items are needed. For resources and the wall, the amount to reach.</param>
    /// <param name="isUse">If true, the screen uses the items and <paramref name="cb"/> receives the reply. If false,
    /// <paramref name="cb"/> receives the chosen number as "useNum".</param>
    public static void ShowUI(string itemID, int count, int needNum, bool isUse, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI(
            Screen, JsonTree.Create("item_id", itemID, "count", count, "need_num", needNum, "isUse", isUse, "cb", cb));

    /// <summary>
    /// Returns how many items are needed to raise a resource or the wall's durability to an amount. The number is
    /// rounded up for resources and down for the wall.
    /// </summary>
    public static int GetNeedCount(string res_Id, int targetAmount, int amountPerItem)
    {
        if (amountPerItem == 0)
            return 0;
        var missing =
            targetAmount - (res_Id == WallDurabilityId ? WallHp : Player.GetMainActorController().GetRes(res_Id));
        var items = (double)missing / amountPerItem;
        return (int)(res_Id == WallDurabilityId ? Math.Floor(items) : Math.Ceiling(items));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_itemID, m_count, m_needNum) = (e.ps.GetString("item_id"), e.ps.GetInt("count"), e.ps.GetInt("need_num"));
        (isUse, cb, res_Id) = (e.ps.GetBool("isUse"), e.ps.GetUIEventCallback("cb"), "");
        var itemRow = ConfigManager.GetConfig("item", m_itemID) ?? JsonTree.Empty;
        xWidget<XZubViewBox>("vb").SetItem(m_itemID, m_count);
        xLabel("itemName").SetTextKey(itemRow.GetString("name"));
        xLabel("itemDesc").Text = Player.GetZubItemController().GetItemDesc(m_itemID);
        m_numSelectBar.minNum = 1;
        m_numSelectBar.SetNum(m_count, XNumSelectProcessBar.NumDisplayFormat.Num, UpdateResInfo);
        m_numSelectBar.SetNum(GetInitialCount(itemRow));
        UpdateResInfo();
    }

    /// <summary>
    /// Shows the amount that the player will have after using the selected number of items. Also warns if the surplus
    /// would exceed what is protected from plunder.
    /// </summary>
    public void UpdateResInfo()
    {
        var isShown = m_needNum >= 1 && res_Id.Length > 0;
        FindChild("MyRes")?.SetActive(isShown);
        FindChild("OutOfProtectTip")?.SetActive(false);
        if (!isShown)
            return;
        var (isWall, shelteredAmount) = (res_Id == WallDurabilityId, City.GetShelteredRes(res_Id));
        var amount = (isWall ? WallHp : City.SelfRes.GetInt64(res_Id)) + (long)m_perItemGetNum * m_numSelectBar.curNum;
        var color = isWall ? (amount >= m_needNum ? "C83B3B" : null) : amount < m_needNum
            ? "C83B3B"
            : amount > shelteredAmount ? "B49403" : null;
        if (FindWidget<Label>("resNeed") is { } label)
            label.Text = color is null
                ? NumberFormat.Fraction(amount, m_needNum) : $"[{color}]{amount:N0}[-]/{m_needNum:N0}";
        FindChild("OutOfProtectTip")?.SetActive(!isWall && amount - m_needNum > shelteredAmount);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var path in (string[])["user_info.score", "wall_data"])
            Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
                path, nameof(UpdateResInfo), this, _ => UpdateResInfo());
        m_numSelectBar = xWidget<XNumSelectProcessBar>("NumSelectBar");
        xSubObject("numArea").SetListener(() =>
            UINumInput.Show(xSubObject("numArea"), input => m_numSelectBar.SetNum(input.GetInt("num"))));
        xButton("use").SetListener(OnUse);
    }

    /// <summary>Returns how many items to select at first, and shows the icon of the resource that they add.</summary>
    private int GetInitialCount(JsonTree row)
    {
        if ((enItemType)row.GetInt(
            "type") is not (>= enItemType.GOLD_RES and <= enItemType.RICE_RES or enItemType.WALL_HP))
            return Math.Max(1, m_needNum);
        if (m_needNum < 1)
            return 1;
        if (row.GetSubJsonTree("effect").GetFirstPair() is not { } effect)
            return m_count;
        (res_Id, m_perItemGetNum) = (effect.Key, row.GetInt("effect." + effect.Key));
        xWidget<Sprite>("MyRes/icon").SetSpriteName(row.GetString("iconName"));
        return Math.Max(1, GetNeedCount(res_Id, m_needNum, m_perItemGetNum));
    }

    private void OnUse()
    {
        var count = m_numSelectBar.curNum;
        if (count < 1)
            UIMgr.instance.ShowMessage("formation_noSelectN");
        else if (isUse)
            Player.GetZubItemController().UseItems(m_itemID, count, new XUIEventCallback(this, OnUsed).Callback);
        else if (cb is { } callback)
        {
            CloseUI();
            callback(JsonTree.Create("useNum", count));
        }
    }

    private void OnUsed(JsonTree reply)
    {
        CloseUI();
        UIMgr.instance.OnEvent(ResourceScreen, "UpdateUI");
        if (reply.GetSubJsonTreeList("syncItem") is [var used, ..])
            UIMgr.instance.OnEvent(ResourceScreen, "NoticeItemsChange",
                JsonTree.Create("item_id", m_itemID, "num", used.GetInt("num")));
        cb?.Invoke(reply);
    }
}
