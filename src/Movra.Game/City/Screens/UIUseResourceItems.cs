namespace Movra.Game;

/// <summary>
/// Offers the items that give a resource of which the player has too little: to use his own, or to buy those that help.
/// It closes once there is enough.
/// </summary>
public class UIUseResourceItems : XUI
{
    private const string Screen = "UseResourceItemsUI";
    private const int ListTop = 60;
    private const int ListTopBelowHelp = 160;

    // The ranks that may ask the whole alliance.
    private const int HighRank = 7;

    private static readonly Dictionary<string, enItemType> s_itemTypes = new()
    {
        ["G"] = enItemType.GOLD_RES,
        ["W"] = enItemType.WOOD_RES,
        ["S"] = enItemType.STONE_RES,
        ["I"] = enItemType.IRON_RES,
        ["R"] = enItemType.RICE_RES,
    };

    private static readonly string[] s_askingScreens =
    [
        "TrapRepairUI", "TechnologyTechItemUI", "TrapWorkShopUI", "CastleBuildingInfoUI", "CastleWallBuildingInfoUI",
        "FunctionBuildingInfoUI", "BarracksBuildingInfoUI", "HouseBuildingInfoUI", "ResourcesBuildingInfoUI",
        "WatchTowerBuildingInfoUI", "CastleWallRepairUI", "CityDefenseWallUI",
    ];

    private enItemType m_itemType;
    private int m_needNum;
    private List<string> m_itemIds = [];
    private JsonTree m_have = new();
    private StdCallbackFunc? m_cb;

    public UIUseResourceItems() => modal = MODAL_TYPE.MODAL_WITH_BLUR;

    private static SceneObject Player => GlobalManager.main_actor!;

    private bool IsWall => m_itemType == enItemType.WALL_HP;

    private string Code => IsWall ? "wall_hp" : s_itemTypes.FirstOrDefault(pair => pair.Value == m_itemType).Key ?? "G";

    private long Held => IsWall
        ? Player.GetZubCityController().WallDurability
        : Player.GetPropController().GetInt64("user_info.score." + Code);

    /// <param name="cb">Hears when the screen closes.</param>
    public static void ShowUI(enItemType itemType, int needNum, StdCallbackFunc? cb) =>
        Player.GetZubItemController().GetUseResourceItemsView(
            itemType,
            reply => UIMgr.instance.ShowUI(
                Screen, JsonTree.Create("item_type", (int)itemType, "need_num", needNum,
                    "have", reply.GetSubJsonTree("have"), "cb", cb)));

    /// <summary>As above, for the code of a resource.</summary>
    public static void ShowUI(string res_id, int needNum, StdCallbackFunc? cb = null) =>
        ShowUI(s_itemTypes.GetValueOrDefault(res_id, enItemType.GOLD_RES), needNum, cb);

    /// <summary>The type of the items that give a resource; 0 when there are none.</summary>
    public static enItemType ItemType(string res_id) => s_itemTypes.GetValueOrDefault(res_id);

    /// <summary>
    /// The items worth offering: all that the player owns, those that help a little, and the first that is enough by
    /// itself.
    /// </summary>
    public static List<string> Filter(IEnumerable<string> ids, long held, int need, Func<string, int> owned,
        Func<string, int> gives)
    {
        var offered = new List<string>();
        var isCovered = false;
        foreach (var id in ids)
        {
            if (owned(id) < 1)
            {
                var isEnough = held + gives(id) >= need;
                if (held >= need || (isEnough && isCovered))
                    continue;
                isCovered |= isEnough;
            }
            offered.Add(id);
        }
        return offered;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_itemType, m_needNum) = ((enItemType)e.ps.GetInt("item_type"), e.ps.GetInt("need_num"));
        (m_have, m_cb) = (e.ps.GetSubJsonTree("have") ?? new JsonTree(), e.ps.GetObject("cb") as StdCallbackFunc);
        m_itemIds = Player.GetZubItemController().GetItemIDsByType((int)m_itemType);
        var canAsk = Player.GetUnionController().status > HighRank && !IsWall;
        xSubObject("ResourceAssistance").SetActive(canAsk);
        xWidget<Widget>("ContainerList").Top = canAsk ? ListTopBelowHelp : ListTop;
        UpdateUI();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        m_cb?.Invoke();
        foreach (var screen in s_askingScreens)
            UIMgr.instance.OnEvent(screen, "UpdateUI");
    }

    [Callable]
    public void UpdateUI()
    {
        xWidget<XResNeed>("MyRes").SetNeedRes(Code, m_needNum, XResNeed.ResDisplayFormat.OWNER_NEED);
        m_itemIds = Filter(m_itemIds, Held, m_needNum, Owned, id => Gives(id).Amount);
        var list = xWidget<XList>("xlist");
        list.Resize(m_itemIds.Count);
        for (var i = 0; i < m_itemIds.Count; i++)
            ShowCell(list[i], m_itemIds[i]);
    }

    /// <summary>An item has been used; the bag tells of it too.</summary>
    [Callable]
    public void NoticeItemsChange(JsonTree data)
    {
        m_have[data.GetString("item_id")] = data.GetInt("num");
        UpdateUI();
    }

    /// <summary>The answer to a use: once there is enough the screen has done its work.</summary>
    public void UseItemCallBack(JsonTree userdata)
    {
        var held = IsWall
            ? userdata.GetInt("extra.wall_hp")
            : userdata.GetSubJsonTreeList("syncItem").ElementAtOrDefault(1)?.GetInt64("num") ?? 0;
        if (held >= m_needNum)
            CloseUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Player.GetPropController().SetPropertyChangeEventListener("bagView.item_list", this, _ =>
        {
            foreach (var id in m_itemIds)
                m_have[id] = Player.GetZubItemController().GetItemCount(id);
            NextFrameOnce(nameof(UpdateUI), _ => UpdateUI());
        });
        xButton("ResourceAssistance/use").SetListener(AskAlliance);
    }

    /// <summary>What an item gives of the resource.</summary>
    private static (string Code, int Amount) Gives(string id) =>
        ConfigManager.GetConfig("item", id)?.GetSubJsonTree("effect") is { IsEmpty: false } effect
            ? (effect.Keys.First(), effect.GetInt(effect.Keys.First()))
            : ("", 0);

    private int Owned(string id) => m_have.GetInt(id);

    private void ShowCell(Widget cell, string id)
    {
        var item = ConfigManager.Row("item", id);
        var count = Owned(id);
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
        else if (Gives(id) is { Amount: > 0 } gives)
            UIBuyItems.ShowUI(id, UIUseItems.GetNeedCount(gives.Code, m_needNum, gives.Amount), null, Vector3.Zero);
    }

    private void AskAlliance() => UIMgr.instance.ShowMessageBox(
        string.Format(CultureInfo.InvariantCulture, Localization.Get("ask_aide_notice2"),
            Localization.Get("item_name_" + Code)),
        MessageBoxMode.CUSTOM_CLOSE, [Localization.Get("word_ask")], ["btn_lvse"], answer =>
        {
            if (answer.GetInt("btnIndex") == 1)
                Player.GetUnionController().AskResSupport(Code, null);
        }, Localization.Get("word_prompt"));
}
