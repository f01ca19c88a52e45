namespace Movra.Game;

/// <summary>
/// Lists the items that provide a resource of which the player has too little. The player can use or buy items. The
/// screen closes once there is enough.
/// </summary>
public class UIUseResourceItems : XUI
{
    private const string Screen = "UseResourceItemsUI";
    private const int ListTop = 60;
    private const int ListTopBelowHelp = 160;

    // Members whose alliance rank is this number or lower can't ask the whole alliance for resources.
    private const int MaxRankWithoutRequests = 7;

    private static readonly Dictionary<string, enItemType> s_itemTypes = new()
    {
        ["G"] = enItemType.GOLD_RES,
        ["W"] = enItemType.WOOD_RES,
        ["S"] = enItemType.STONE_RES,
        ["I"] = enItemType.IRON_RES,
        ["R"] = enItemType.RICE_RES,
    };

    private static readonly string[] s_screensToUpdate =
    [
        "TrapRepairUI", "TechnologyTechItemUI", "TrapWorkShopUI", "CastleBuildingInfoUI", "CastleWallBuildingInfoUI",
        "FunctionBuildingInfoUI", "BarracksBuildingInfoUI", "HouseBuildingInfoUI", "ResourcesBuildingInfoUI",
        "WatchTowerBuildingInfoUI", "CastleWallRepairUI", "CityDefenseWallUI",
    ];

    private enItemType m_itemType;
    private int m_needNum;
    private List<string> m_itemIds = [];
    private JsonTree m_ownedCounts = new();
    private StdCallbackFunc? m_cb;

    public UIUseResourceItems() => modal = MODAL_TYPE.MODAL_WITH_BLUR;

    private static SceneObject Player => GlobalManager.main_actor!;

    private bool IsWall => m_itemType == enItemType.WALL_HP;

    private string ResourceCode =>
        IsWall ? "wall_hp" : s_itemTypes.FirstOrDefault(pair => pair.Value == m_itemType).Key ?? "G";

    private long CurrentAmount => IsWall
        ? Player.GetZubCityController().WallDurability
        : Player.GetPropController().GetInt64("user_info.score." + ResourceCode);

    /// <param name="cb">Called when the screen closes.</param>
    public static void ShowUI(enItemType itemType, int needNum, StdCallbackFunc? cb) =>
        Player.GetZubItemController().GetUseResourceItemsView(
            itemType,
            reply => UIMgr.instance.ShowUI(
                Screen, JsonTree.Create("item_type", (int)itemType, "need_num", needNum,
                    "have", reply.GetSubJsonTree("have"), "cb", cb)));

    /// <summary>Opens the screen for a resource code, such as "W" for wood.</summary>
    public static void ShowUI(string resourceCode, int needNum, StdCallbackFunc? cb = null) =>
        ShowUI(s_itemTypes.GetValueOrDefault(resourceCode, enItemType.GOLD_RES), needNum, cb);

    /// <summary>Returns the type of the items that provide a resource, or 0 if there are none.</summary>
    public static enItemType ItemType(string resourceCode) => s_itemTypes.GetValueOrDefault(resourceCode);

    /// <summary>
    /// Returns the ids of the items to list: all that the player owns and, if the player still needs some of the
    /// resource, items to buy. These are all items that are too small to cover the need, and the first one that covers
    /// it.
    /// </summary>
    public static List<string> SelectItemsToOffer(
        IEnumerable<string> ids, long currentAmount, int neededAmount, Func<string,
        int> getOwnedCount,
        Func<string, int> getAmount)
    {
        var listed = new List<string>();
        var isCovered = false;
        foreach (var id in ids)
        {
            if (getOwnedCount(id) < 1)
            {
                var isEnough = currentAmount + getAmount(id) >= neededAmount;
                if (currentAmount >= neededAmount || (isEnough && isCovered))
                    continue;
                isCovered |= isEnough;
            }
            listed.Add(id);
        }
        return listed;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_itemType, m_needNum) = ((enItemType)e.ps.GetInt("item_type"), e.ps.GetInt("need_num"));
        (m_ownedCounts, m_cb) =
            (e.ps.GetSubJsonTree("have") ?? new JsonTree(), e.ps.GetObject("cb") as StdCallbackFunc);
        m_itemIds = Player.GetZubItemController().GetItemIDsByType((int)m_itemType);
        var canAsk = Player.GetUnionController().status > MaxRankWithoutRequests && !IsWall;
        xSubObject("ResourceAssistance").SetActive(canAsk);
        xWidget<Widget>("ContainerList").Top = canAsk ? ListTopBelowHelp : ListTop;
        UpdateUI();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        m_cb?.Invoke();
        foreach (var screen in s_screensToUpdate)
            UIMgr.instance.OnEvent(screen, "UpdateUI");
    }

    [Callable]
    public void UpdateUI()
    {
        xWidget<XResNeed>("MyRes").SetNeedRes(ResourceCode, m_needNum, XResNeed.ResDisplayFormat.OWNER_NEED);
        m_itemIds = SelectItemsToOffer(m_itemIds, CurrentAmount, m_needNum, GetOwnedCount, id => GetEffect(id).Amount);
        var list = xWidget<XList>("xlist");
        list.Resize(m_itemIds.Count);
        for (var i = 0; i < m_itemIds.Count; i++)
            ShowCell(list[i], m_itemIds[i]);
    }

    /// <summary>Called with the remaining number of an item after the player used some.</summary>
    [Callable]
    public void NoticeItemsChange(JsonTree item)
    {
        m_ownedCounts[item.GetString("item_id")] = item.GetInt("num");
        UpdateUI();
    }

    /// <summary>
    /// Called with the server's reply after an item was used. Closes the screen once the player has enough.
    /// </summary>
    public void UseItemCallBack(JsonTree reply)
    {
        var currentAmount = IsWall
            ? reply.GetInt("extra.wall_hp")
            : reply.GetSubJsonTreeList("syncItem").ElementAtOrDefault(1)?.GetInt64("num") ?? 0;
        if (currentAmount >= m_needNum)
            CloseUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Player.GetPropController().SetPropertyChangeEventListener("bagView.item_list", this, _ =>
        {
            foreach (var id in m_itemIds)
                m_ownedCounts[id] = Player.GetZubItemController().GetItemCount(id);
            NextFrameOnce(nameof(UpdateUI), _ => UpdateUI());
        });
        xButton("ResourceAssistance/use").SetListener(RequestAllianceSupport);
    }

    /// <summary>Returns the code of the resource that an item provides, and the amount.</summary>
    private static (string ResourceCode, int Amount) GetEffect(string id) =>
        ConfigManager.GetConfig("item", id)?.GetSubJsonTree("effect") is { IsEmpty: false } effect
            ? (effect.Keys.First(), effect.GetInt(effect.Keys.First()))
            : ("", 0);

    private int GetOwnedCount(string id) => m_ownedCounts.GetInt(id);

    private void ShowCell(Widget cell, string id)
    {
        var item = ConfigManager.Row("item", id);
        var count = GetOwnedCount(id);
        var box = cell.GetWidget<XZubViewBox>("vb");
        box.showCount = count >= 1;
        box.SetItem(id, count);
        cell.GetWidget<Label>("itemName").SetTextKey(item.GetString("name"));
        cell.GetWidget<Label>("itemDesc").SetTextKey(item.GetString("describe"));
        var (use, buy) = (cell.GetWidget<Button>("use"), cell.GetWidget<Button>("buy"));
        use.Object.SetActive(count >= 1);
        buy.Object.SetActive(count < 1);
        buy.Object.GetWidget<Label>(
            "Label").Text = $"{ConfigManager.GetConfig("item_sell", id)?.GetInt("D_purchase"):N0}";
        use.SetListener(() => UIUseItems.ShowUI(id, count, m_needNum, true, UseItemCallBack));
        buy.SetListener(() => Buy(id));
    }

    private void Buy(string id)
    {
        if (IsWall)
            UIWallBuyItems.ShowUI(id, m_needNum, null);
        else if (GetEffect(id) is { Amount: > 0 } effect)
            UIBuyItems.ShowUI(id, UIUseItems.GetNeedCount(effect.ResourceCode, m_needNum, effect.Amount), null,
                Vector3.Zero);
    }

    private void RequestAllianceSupport() => UIMgr.instance.ShowMessageBox(
        string.Format(CultureInfo.InvariantCulture, Localization.Get("ask_aide_notice2"),
            Localization.Get("item_name_" + ResourceCode)),
        MessageBoxMode.CUSTOM_CLOSE, [Localization.Get("word_ask")], ["btn_lvse"], reply =>
        {
            if (reply.GetInt("btnIndex") == 1)
                Player.GetUnionController().AskResSupport(ResourceCode, new XUIEventCallback(this, _ =>
                {
                    if (CurrentAmount >= m_needNum)
                        CloseUI();
                    else
                        UpdateUI();
                }));
        }, Localization.Get("word_prompt"));
}
