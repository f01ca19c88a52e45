/*
 * Lets the player choose how many of one speed-up item to spend, then hands that choice to the
 * caller's callback. Draw reads the arguments packed by Show, works out the largest and the
 * suggested count, and sets up the count bar. Changes of the count and a one-second tick both lead
 * to ShowSavedTime, which compares the chosen items with the caller's running countdown. OnUse
 * reaches Confirm directly or by way of a diamond purchase, and Confirm closes the screen before
 * it reports the choice. The static time helpers also serve UIUseSpeedItem, which filters its list
 * and predicts the new end time with them.
 */
namespace Movra.Game;

/// <summary>
/// Asks how many speed-up items of one kind to use, or to buy and use. Shows how much time they save and how much is
/// wasted.
/// </summary>
public class UIUseSpeedItems : PlayerScreen
{
    private const string Screen = "UseSpeedItemsUI";

    /// <summary>For each item type, the key in the column "effect" that contains the saved seconds.</summary>
    private static readonly Dictionary<int, string> s_speed_type_table = new()
    {
        [(int)enItemType.TRAIN_SPEED_UP] = EnumItemEffectType.SPD_SOLDIER,
        [(int)enItemType.RESEARCHER_SPEED_UP] = EnumItemEffectType.SPD_RESEARCH,
        [(int)enItemType.BUILD_SPEED_UP] = EnumItemEffectType.SPD_BUILD,
        [(int)enItemType.ALL_SPEED_UP] = EnumItemEffectType.SPD_TIME,
        [137] = EnumItemEffectType.SPD_TIME,
        [(int)enItemType.HOSPITAL_SPEED_UP] = EnumItemEffectType.SPD_TREAT,
        [(int)enItemType.WALL_REPAIR_UP] = EnumItemEffectType.SPD_WALL_RESTORE,
        [(int)enItemType.TRAP_SPEED_UP] = EnumItemEffectType.SPD_TRAP,
        [(int)enItemType.FORGE_SPEED] = EnumItemEffectType.SPD_FORGE,
    };

    private string m_itemId = "";
    /// <summary>
    /// Draw keeps this at 1 or more, because it divides by it.
    /// </summary>
    private int m_secondsPerItem;
    private int m_price;
    private bool m_isBuy;
    private bool m_canUseFreeTime;
    /// <summary>
    /// Belongs to the caller's screen and keeps running there. It is only read here, so the
    /// remaining time is current at each calculation.
    /// </summary>
    private XCountdown? m_workCountdown;
    private UIEventCallback? cb;
    private XNumSelectProcessBar m_countBar = null!;

    /// <summary>How many seconds at the end of the work the player can skip for free.</summary>
    private int FreeTime => m_canUseFreeTime ? Lord.vip_free_time : 0;

    /// <param name="workCountdown">The countdown that shows the work's remaining time.</param>
    /// <param name="cb">Called with "itemId", "use_num" and "isBuy".</param>
    public static void Show(
        string itemId, XCountdown workCountdown, string build_idu, bool isBuilding, UIEventCallback cb,
        bool can_use_free_time) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create(
            "itemId", itemId, "needTime_cd", workCountdown, "build_idu", build_idu, "isBuilding", isBuilding,
            "cb", cb, "can_use_free_time", can_use_free_time));

    /// <summary>Returns the seconds that an item saves.</summary>
    public static int GetSpeedTime(JsonTree? item) =>
        item is not null && s_speed_type_table.TryGetValue(item.GetInt("type"), out var effect)
            ? item.GetInt("effect." + effect)
            : 0;

    /// <summary>
    /// Multiplies the count by the seconds of one item, so 3 items of 300 seconds give 900. An item
    /// whose type is not in the table counts as 0.
    /// </summary>
    public static int GetSpeedTimeCount(string id, int count) =>
        count * GetSpeedTime(ConfigManager.GetConfig("item", id));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // Sent at each close, whatever the kind of work and whether or not the player confirmed.
        UIMgr.instance.OnEvent("CastleWallRepairUI", "UpdateUI");
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_countBar = xWidget<XNumSelectProcessBar>("NumSelectBar");
        // A change in the bag or the relic can alter the owned count, the free item and thus the
        // choice between using and buying, so everything is drawn again.
        RedrawOn(DrawAgain, BagPath, "lord.hallows");
        xButton("use").SetListener(OnUse);
        // Updates the wasted time every second, because it grows while the remaining time of the work shrinks.
        m_waitInterval = 1;
        StartSmartUpdate();
    }

    protected override void Draw()
    {
        (m_itemId, cb) = (Args.GetString("itemId"), Args.GetUIEventCallback("cb"));
        m_canUseFreeTime = Args.GetBool("can_use_free_time");
        // Becomes null if the argument is missing or of another type. GetNeedTime then returns 0
        // and the largest count is 1.
        m_workCountdown = Args.GetObject("needTime_cd") as XCountdown;
        var row = ConfigManager.GetConfig("item", m_itemId);
        var owned = Items.GetItemCount(m_itemId);
        var isFree = Player.GetHallowrController().FreeItemId == m_itemId;
        // An item without a known effect would give 0, which must not reach the division below.
        m_secondsPerItem = Math.Max(1, GetSpeedTime(row));
        m_price = City.ItemIdGetItemSell(m_itemId);
        // The free item is never bought, even if the player owns none.
        m_isBuy = owned < 1 && !isFree;
        var needTime = GetNeedTime();
        // Rounds up so that the items cover the whole time: 1000 seconds at 300 per item is 3.33,
        // so 4 are needed.
        var needed = (int)MathF.Ceiling((float)GetNeedTime() / m_secondsPerItem);
        // Stock limits the count only when there is some. With 2 owned, the 4 from above becomes
        // 2; with none owned, it stays 4, because the items are bought.
        if (owned > 0)
            needed = Math.Min(needed, owned);
        // The free item is used one at a time. A count of 1 also remains possible when no time is
        // left to cover.
        var max = isFree || needed == 0 ? 1 : needed;
        var recommended = isFree
            ? 1 : ZubItemController.GetAdciseUseSpeedItemCount(needTime, m_secondsPerItem, Math.Max(1, needed));

        var box = xWidget<XZubViewBox>("vb");
        box.showCount = !m_isBuy && !isFree;
        box.SetItem(m_itemId, owned);
        xLabel("itemName").SetTextKey(row?.GetString("name"));
        xLabel("num_max").Text = $"/{max:N0}";
        xSubObject("free_time").SetActive(FreeTime > 0);
        xLabel("free_time").Text = $"{Localization.Get("time_free_finish")} {NumberFormat.Duration(FreeTime)}";
        ShowButton(isFree);
        // OnCountChanged reads the price and the seconds per item, so both are set before it is
        // registered here. The range comes first, then the suggested count within it.
        m_countBar.SetNum(max, XNumSelectProcessBar.NumDisplayFormat.Num, OnCountChanged);
        m_countBar.SetNum(recommended);
    }

    protected override void SmartUpdate() => ShowSavedTime();

    /// <summary>
    /// Draw resets the bar to the suggested count, so the player's own choice is remembered first
    /// and put back afterwards.
    /// </summary>
    private void DrawAgain()
    {
        var selectedCount = m_countBar.curNum;
        Draw();
        m_countBar.SetNum(selectedCount);
    }

    /// <summary>
    /// Returns the seconds that items still have to cover, never below 0. With 300 free seconds,
    /// 400 remaining gives 100, and 200 remaining gives 0.
    /// </summary>
    private int GetNeedTime() => m_workCountdown == null ? 0 : Math.Max(0, m_workCountdown.remainingSeconds - FreeTime);

    private void ShowButton(bool isFree)
    {
        xSubObject("use/Label").SetActive(!m_isBuy);
        xLabel("use/Label").SetTextKey(isFree ? "word_freeofcharge" : "word_use");
        xSubObject("use/buy").SetActive(m_isBuy);
        xButton("use").SetButtonSpriteName(m_isBuy ? "btn_chengse" : "btn_lvse");
    }

    private void OnCountChanged()
    {
        xLabel("use/buy/diamond").Text = $"{m_price * m_countBar.curNum:N0}";
        ShowSavedTime();
    }

    private void ShowSavedTime()
    {
        var total = m_secondsPerItem * m_countBar.curNum;
        // For example, 4 items of 300 seconds save 1200; if 1000 are needed, 200 are wasted. A
        // result of 0 or less hides the warning.
        var waste = total - GetNeedTime();
        xLabel("saved/num").Text = $"[636363]{NumberFormat.Duration(total)}";
        xSubObject("time_out").SetActive(waste > 0);
        if (waste > 0)
            xLabel("time_out").Text = $"{Localization.Get("Maincity_255")} ({NumberFormat.Duration(waste)})";
    }

    private void OnUse()
    {
        // A count of 0 only shows a message. When buying, Confirm is handed to the shop as a
        // callback with the total price, so the choice is not reported from here directly.
        if (m_countBar.curNum < 1)
            UIMgr.instance.ShowMessage("Maincity_136");
        else if (m_isBuy)
            Player.Need<ZubShopController>().UseDiamond(
                m_price * m_countBar.curNum, Confirm, null, ZubShopController.EUseDiamondTipFlag.BUY_AND_USE_SPEED_ITEM,
                true, true);
        else
            Confirm();
    }

    private void Confirm()
    {
        if (cb is not { } callback)
            return;
        // The count is read from the bar before the screen closes. The callback comes last,
        // because it may close or update the caller's own screen.
        var choice = JsonTree.Create("itemId", m_itemId, "use_num", m_countBar.curNum, "isBuy", m_isBuy);
        CloseUI();
        callback(choice);
    }
}
