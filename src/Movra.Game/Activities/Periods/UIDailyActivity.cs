/*
 * Shows a tab for each running event and, below the tabs, the goal list, the lucky wheel or the
 * shop of the selected one. Show loads the data before it opens the screen; OnShow then leads
 * through UpdateView to SelectEvent, which draws the whole event. The fields m_selectedId and
 * isShopView say what is on display, and the store listeners set up in OnStart check them to
 * redraw only the part in view. Claims and purchases go to ZubDailyActivityController, whose
 * callbacks redraw the list.
 */
namespace Movra.Game;

/// <summary>
/// Shows the running period events (events that last several days), one per tab, with their goals and shops.
/// </summary>
public partial class UIDailyActivity : EventScreen
{
    private const string WheelEvent = "10", EventCountedInSeconds = "9";
    private const int PeriodRanking = 2;

    private string m_selectedId = "";
    private bool isShopView;

    private static ZubDailyActivityController Periods => Player.Need<ZubDailyActivityController>();

    private static List<string> OpenEvents =>
    [
        .. Periods.m_openActvityData.OrderBy(static row => row.GetInt("period.start_time"))
            .ThenBy(static row => row.GetInt("activity_id")).Select(static row => row.GetString("activity_id")),
    ];

    private XEventTabs Tabs => xWidget<XEventTabs>("ToggleInfo");

    private JsonTree SelectedEvent => Periods.m_periodActivityData.SubTree(m_selectedId);

    /// <summary>
    /// Zero or less once the event has ended. It depends on m_selectedId, so the selection must be
    /// set before this is read.
    /// </summary>
    private int SecondsLeft => SelectedEvent.GetInt("period.end_time") - Now;

    public static void Show(string activityId) =>
        Periods.UpdateDailyActivityView(_ => Open("DailyActivityUI", "activityId", activityId));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // The block is otherwise lifted only at the end of a spin. If a spin was cut short, a
        // leftover block would keep ReloadWhenIdle waiting.
        SetActive("FullScreenBlock", false);
        m_selectedId = e.ps.GetString("activityId");
        UpdateView();
    }

    public override void OnEscape()
    {
        // Escape does nothing during the prize animation, so the screen can't be left that way in
        // mid-spin.
        if (!IsPrizeAnimating)
            base.OnEscape();
    }

    protected override void OnStart()
    {
        base.OnStart();
        // From the shop, Close leads back to the event, because UpdateView ends in SelectEvent,
        // which clears isShopView. Only from the event itself does it close the screen.
        OnTap("Close", () => (isShopView ? UpdateView : (Action)CloseUI)());
        OnTap("DetailBtn", () => ShowRules(isShopView ? "way_get_AC" : "desc_activity_" + m_selectedId));
        OnTap("ResetDetailBtn", static () => ShowRules("reset_mission_process"));
        RedPoints.SetEventListener("dailyActivity", this, _ => Tabs.UpdatePoint());
        // The wheel has its own listener because UpdateOpenTasks skips it: its progress is drawn
        // as chests, not as a task list.
        Store.SetPropertyChangeEventListener("dailyActivity.userActivityData." + WheelEvent, this,
            _ => UpdateWheelProgress());
        RedrawOn(UpdateOpenTasks, "dailyActivity.userActivityData");
        OnResync(UpdateOpenTasks);
        // The shop shows how much of its currency the player owns, so a change in the bag must
        // redraw it.
        RedrawOn(UpdateOpenStore, BagPath);
        // Renews just the tabs. UpdateView would also select an event again and so throw the
        // player out of an open shop.
        Listen(ZubActivityController.NewDay,
            () => Periods.UpdateDailyActivityView(WhileOpen(_ => Tabs.UpdateTabs(OpenEvents.Select(CreateTab)))));
    }

    private void UpdateView()
    {
        var openEvents = OpenEvents;
        if (openEvents.Count == 0)
        {
            CloseUI();
            return;
        }
        SetActive("ToggleInfo", true);
        Tabs.Show(openEvents.Select(CreateTab), SelectEvent, redPointsFirst: false);
        // Keeps the selection while its event is still running and otherwise falls back to the
        // event that started first. This also covers an id passed to Show whose event is over.
        SelectEvent(openEvents.Contains(m_selectedId) ? m_selectedId : openEvents[0]);
    }

    /// <summary>
    /// The last argument is the badge path, which must match the one that SetRedPoints in the
    /// controller switches.
    /// </summary>
    private static EventTab CreateTab(string id) => new(
        id, EventEntrance.GetPeriodIcon(id) is { } icon ? "button_" + icon : "btn_xiangqingtanhao",
        "daily_activity_" + id, "dailyActivity." + id);

    private void SelectEvent(string eventId)
    {
        (m_selectedId, isShopView) = (eventId, false);
        Tabs.Select(eventId);
        ShowTitle(
            EventEntrance.ForKey(EventEntrance.PeriodPrefix + eventId).Banner, "daily_activity_" + eventId,
            "slogan_activity_" + eventId);
        xSubObject("DownInfo").ShowOnly(eventId == WheelEvent ? "Roulette" : "Activities");
        Object.StartCountdown("clock", SecondsLeft, ReloadWhenIdle);
        // Resets are counted back from the end of the event. With a reset_time of 86400 and 100000
        // seconds left, the next is in 13600 seconds. Subtracting 1 first and adding it afterwards
        // gives a full 86400 at an exact multiple, where a plain remainder would give 0. A
        // reset_time of 0 skips the division.
        var reset = SelectedEvent.GetInt("reset_time");
        Object.StartCountdown("ResetInfo", reset > 0 ? (SecondsLeft - 1) % reset + 1
            : 0, ReloadWhenIdle, "activity_resets");
        UpdateShopAndRankBtn();
        if (eventId == WheelEvent)
        {
            ShowWheel();
            return;
        }
        UpdateTaskList();
        Object.ScrollToStart("Activities/ScrollView");
    }

    /// <summary>Reloads the events, but not before a spinning wheel has stopped.</summary>
    private void ReloadWhenIdle() => RefreshAfter(1, () =>
    {
        // Reloading in mid-spin would redraw the wheel under the animation, so the check repeats
        // after another delay until the block is gone.
        if (xSubObject("FullScreenBlock").ActiveSelf)
            ReloadWhenIdle();
        else
            Periods.UpdateDailyActivityView(WhileOpen(_ => UpdateView()));
    });

    private void ShowTitle(string banner, string title, string prompt)
    {
        Object.ShowBanner(banner);
        SetText("title", Text(title));
        SetText("PromptDes", Text(prompt));
    }

    private void UpdateShopAndRankBtn()
    {
        // An event with both a ranking and a shop gets the ranking on this button. The id is
        // copied so that a shop reply opens the shop that was tapped, even if the selection has
        // changed.
        var (id, hasRanking) = (m_selectedId, SelectedEvent.GetInt("rank_open") == 1);
        SetActive("ShopAndRankBtn", hasRanking || SelectedEvent.GetInt("store_open") == 1);
        SetText("ShopAndRankBtn/Label", Text(hasRanking ? "word_RANKING" : "word_exchange_Shop"));
        xWidget<Sprite>("ShopAndRankBtn/Icon").SetSpriteName(hasRanking ? "btn_paihangjiangli" : "prop_stall");
        OnTap("ShopAndRankBtn", hasRanking
            ? () => UIPersonalActivityRank.Show(id.AsNumber(), "rank", PeriodRanking, SelectedEvent.GetInt("kid"))
            : () => Periods.UpdateStoreView(id, WhileOpen(_ => ShowStoreView(id))));
    }

    private void UpdateTaskList()
    {
        var goals = Periods.GetGoalProgress(m_selectedId);
        // Progress is matched by index, not by position in the list. A goal without stored
        // progress gets an empty tree and is still listed.
        var tasks = SelectedEvent.SubTree("level").SubTrees()
            .Select(task =>
                (Task: task.Row,
                    State: goals.Find(goal => goal.GetInt("index") == task.Row.GetInt("index")) ?? JsonTree.Empty));
        List("ActivitiesList").Fill(
            tasks.OrderBy(static task => task.State.GetInt("status") == 1),
            (cell, task) => UpdateTaskItem(cell, task.Task, task.State));
    }

    private void UpdateOpenTasks()
    {
        if (!isShopView && m_selectedId != WheelEvent)
            UpdateTaskList();
    }

    private void UpdateOpenStore()
    {
        if (isShopView)
            ShowStoreView(m_selectedId);
    }

    private void UpdateTaskItem(SceneObject cell, JsonTree task, JsonTree state)
    {
        // Event 9 counts seconds but shows minutes. The goal is rounded up and the progress down,
        // so 3599 of 3600 seconds reads 59 of 60 and the claim button doesn't appear too early.
        var unit = m_selectedId == EventCountedInSeconds ? 60 : 1;
        var (goal, progress) = ((task.GetInt("goalnum") + unit - 1) / unit, state.GetInt("hasNum") / unit);
        cell.ShowGoal(Text(task.GetString("name_key"), $"[09AC01]{goal:N0}[-]"), task.Goods("reward"), progress, goal);
        if (state.GetInt("status") == 1)
            cell.SetActive("Hook", true);
        else if (progress >= goal)
            cell.ShowClaimButton(() =>
                Periods.GetDailyActivityReward(m_selectedId, task.GetInt("index"), WhileOpen(_ => UpdateTaskList())));
        else
            cell.ShowGoButton(() => GoToGoal(m_selectedId, task.GetString("target"), task.GetString("rule")));
    }

    private void GoToGoal(string eventId, string target, string rule)
    {
        // This screen and the calendar close first, so neither remains over the place that opens
        // next. An event without a case below ends here, with no other screen.
        CloseUI();
        UIMgr.instance.CloseUI(UIActivityDate.Screen);
        Action? openScreen = eventId switch
        {
            "2" when target == "collection" => static () => UIWorldMap.Show(null),
            "3" => () => GoToBarracks(rule.Split('_').ElementAtOrDefault(1) switch
            {
                "1" or "5" => ["B7"],
                "2" => ["B8"],
                "3" => ["B9"],
                "4" => ["B10"],
                _ => ["B7", "B8", "B9", "B10"],
            }),
            "4" => static () => UIPubLottery.Show(),
            "5" => static () => UIWorldMap.Show(null),
            "6" => static () => UIFunctionButton.OpenWindow("B33", null),
            "7" or "8" => UILover.ShowIfUnlocked,
            _ => null,
        };
        openScreen?.Invoke();
    }

    private void ShowStoreView(string eventId)
    {
        var store = Periods.m_dailyActivityData.SubTree("store." + eventId);
        var currency = store.GetString("store_item") is { Length: > 0 } item ? item : "AC";
        // Lets changes in the bag redraw the shop through UpdateOpenStore and makes Close return
        // to the event. The hidden button led here, so it isn't needed until SelectEvent sets it
        // up again.
        isShopView = true;
        xSubObject("DownInfo").ShowOnly("Store");
        SetActive("ShopAndRankBtn", false);
        ShowTitle("store", "word_exchange_Shop", "fonction_exchange_shop");
        xWidget<Sprite>("StoreItem").SetSpriteName(Table("item", currency).GetString("iconName", "COMMONITEM"));
        SetText("StoreItemNum", Items.GetItemCount(currency));
        List("StoreList").Fill(store.GetSubJsonTreeList("list"), (cell, offer) =>
        {
            var (index, goods, price) =
                (offer.GetString("index"), offer.GetString("item_id"), offer.GetInt("consume_item_num"));
            // Purchases still allowed: a limit of 5 with 3 bought leaves 2. The value is fixed
            // when the row is drawn, so the list is drawn again after a purchase.
            var left = offer.GetInt("limit") - store.GetInt("hadBuyNum.buy_num." + index);
            cell.ShowItem(new ID_Count(goods, offer.GetInt("item_num")));
            cell.SetText("nameLabel", ItemName(goods));
            cell.GetWidget<Label>("nameLabel").Color = XColorTable.ItemQualityToColor(
                Table("item", goods).GetInt("quality"));
            cell.SetText("convertTime", $"[09AC01]({(left > 0 ? $"{left}" : "[BB0303]0[-]")}/{offer.GetInt("limit")})");
            cell.GetWidget<Sprite>("buyBtn/Icon")
                .SetSpriteName(Table("item", offer.GetString("consume_item_id")).GetString("iconName"));
            cell.SetText("Price", price);
            cell.OnTap("buyBtn", () =>
            {
                // The limit is checked before the balance, so a sold-out offer reports that even
                // to a player who couldn't pay. The balance is read at the tap, and the message
                // names the missing amount.
                if (left < 1)
                    ShowMessage("msg_code_324");
                else if (Items.GetItemCount(currency) < price)
                    ShowMessage(Text("activity_currency_tips",
                        ItemName(currency), NumberFormat.Grouped(price - Items.GetItemCount(currency))));
                else
                    Periods.BuyDailyActivityStoreItem(eventId, index, WhileOpen(_ => ShowStoreView(eventId)), 1);
            });
        });
    }
}
