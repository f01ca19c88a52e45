/*
 * Keeps the events, the player's progress and the loaded shops in the store under one path, and
 * sends the requests that change them. UpdateData replaces the events and progress as a whole,
 * while claims, purchases, spins and server messages patch single values. Badges are derived from
 * this data by CheckDailyActivityRedPoint, which runs after each full update and whenever progress
 * changes. OnStart connects these sources and then passes the data already stored through
 * UpdateData.
 */
namespace Movra.Game;

/// <summary>
/// Manages the period events, which last several days. Each event has goals; some also have a shop, a ranking or the
/// lucky wheel.
/// </summary>
public class ZubDailyActivityController : ActivityControllerBase
{
    private const string DataPath = "dailyActivity", PeriodsPath = DataPath + ".periodActivityData",
        PlayerDataPath = DataPath + ".userActivityData";

    public JsonTree m_dailyActivityData => GetStored(DataPath);

    /// <summary>All events by id.</summary>
    public JsonTree m_periodActivityData => GetStored(PeriodsPath);

    /// <summary>The player's progress by event id.</summary>
    public JsonTree m_userActivityData => GetStored(PlayerDataPath);

    /// <summary>The running events.</summary>
    public List<JsonTree> m_openActvityData =>
        [.. m_periodActivityData.SubTrees().Select(static entry => entry.Row)
            .Where(row => row.GetInt("open_status") != 0 && IsPeriodRunning(row))];

    /// <summary>Stores the events. The server sends them as lists, but the store keeps them by event id.</summary>
    public void UpdateData(JsonTree data)
    {
        var keyed = JsonTree.Create(
            "periodActivityData", ById("periodActivityData", "activity_id"),
            "userActivityData", ById("userActivityData", "activityId"));
        // The new tree replaces everything under DataPath, and shops are loaded separately by
        // UpdateStoreView, so they must be carried over or they would be lost.
        if (Store.GetSubJsonTree(DataPath + ".store") is { } stores)
            keyed["store"] = stores;
        // Must run before the store is replaced, while the old ids are still known. The check
        // below visits only running events, so the badge of an event missing from the new data
        // would otherwise stay lit.
        foreach (var id in m_periodActivityData.Keys)
            SetRedPoints(id, false);
        // Stored without an event, so the progress listener can't be relied on here and the badges
        // are checked by a direct call.
        Store.SetSubJsonTree(DataPath, keyed, fireEvent: false);
        CheckDailyActivityRedPoint();

        JsonTree ById(string list, string key)
        {
            var rows = new JsonTree();
            foreach (var row in data.GetSubJsonTreeList(list))
                rows[row.GetString(key)] = row;
            return rows;
        }
    }

    /// <summary>Whether the player can claim a reward of the event.</summary>
    public bool GetDailyActivityRedPoint(string activityId) =>
        m_periodActivityData.GetSubJsonTree(activityId) is { } row && IsPeriodRunning(row)
            && GetGoalProgress(activityId).Exists(goal => goal.GetInt("status") != 1
                && row.GetSubJsonTree("level." + goal.GetString("index")) is { } level
                && goal.GetInt("hasNum") >= level.GetInt("goalnum"));

    /// <summary>Updates the badges of the running events.</summary>
    public void CheckDailyActivityRedPoint()
    {
        foreach (var id in m_openActvityData.Select(static row => row.GetString("activity_id")))
            SetRedPoints(id, GetDailyActivityRedPoint(id));
    }

    /// <summary>Returns the player's progress towards each goal of an event.</summary>
    public List<JsonTree> GetGoalProgress(string activityId) =>
        Store.GetSubJsonTreeList($"{PlayerDataPath}.{activityId}.index_arr");

    /// <summary>
    /// UpdateData is the reply handler, while cb is for the caller, such as a screen that wants to
    /// draw the new data.
    /// </summary>
    public void UpdateDailyActivityView(UIEventCallback? cb) =>
        Send("FeedAction.dailyActivity", new JsonTree(), cb, UpdateData);

    public void GetDailyActivityReward(string activityId, int index, XUIEventCallback? cb) =>
        Claim("FeedAction.getDailyReward", JsonTree.Create("activityId", activityId, "index", index), ToCallback(cb),
            _ =>
        {
            var goals = GetGoalProgress(activityId);
            // Records the claim without reloading the events. Status 1 takes the goal out of the
            // badge check and shows it as done, and can 0 matches a chest with nothing left to
            // claim. An index without stored progress changes nothing.
            if (goals.Find(goal => goal.GetInt("index") == index) is { } claimedGoal)
                (claimedGoal["status"], claimedGoal["can"]) = (1, 0);
            Store.SetSubJsonTreeList($"{PlayerDataPath}.{activityId}.index_arr", goals);
        });

    public void GetDailyActivityRankInfo(string activityId, int kid, UIEventCallback? cb) =>
        Request("RankingAction.dailyActivityView", cb, "activityId", activityId, "kid", kid);

    /// <summary>
    /// The shop is stored without an event; the screen draws it from its own callback instead.
    /// </summary>
    public void UpdateStoreView(string activity_id, XUIEventCallback? cb) => Send(
        "ShopAction.activityStoreView", JsonTree.Create("activity_id", activity_id), ToCallback(cb),
        reply => Store.SetSubJsonTree($"{DataPath}.store.{activity_id}", reply, fireEvent: false));

    public void BuyDailyActivityStoreItem(string activityId, string index, XUIEventCallback? cb, int buyNum) =>
        Claim("ShopAction.buyActivityStore", JsonTree.Create("activity_id", activityId, "index", index, "num", buyNum),
            ToCallback(cb), _ =>
            {
                var (boughtPath, limitPath) =
                    ($"{DataPath}.store.{activityId}.hadBuyNum.buy_num.{index}",
                        $"{DataPath}.store.{activityId}.list.{index}.limit");
                // Caps the count at the limit: with a limit of 5 and 4 bought, buying 3 stores 5.
                // The screen subtracts this count from the limit, so the remainder doesn't fall
                // below zero.
                Store.SetInt(boughtPath, Math.Min(Store.GetInt(limitPath), Store.GetInt(boughtPath) + buyNum));
            });

    /// <summary>
    /// Takes only the number of spins left from the reply. The drawn slots and items are read by
    /// the caller's callback, and goal progress isn't touched here.
    /// </summary>
    public void LuckyWheelLottery(int num, string activityID, XUIEventCallback? cb) => Send(
        "FeedAction.luckyWheelLottery", JsonTree.Create("num", num), ToCallback(cb),
        reply => Store.SetInt($"{PlayerDataPath}.{activityID}.lastNum", reply.GetInt("lastNum")));

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()
            ?.RegisterHandler(ZubMsgNo.ACK_DAILY_ACTIVITY_DATA, this, OnUpdateDailyActData);
        // A resync brings the events as a whole, so it goes through UpdateData like a normal
        // reply.
        Object.GetEventController()
            .SetEventListener(ZubPropController.Resynced, this, e => UpdateData(e.ps.SubTree(DataPath)));
        Listen(PlayerDataPath, CheckDailyActivityRedPoint);
        UpdateData(m_dailyActivityData);
    }

    /// <summary>
    /// The start counts as running and the end doesn't: a period from 100 to 200 runs at 100 and at
    /// 199, but not at 200.
    /// </summary>
    private static bool IsPeriodRunning(JsonTree row) =>
        row.GetInt("period.start_time") <= Now && Now < row.GetInt("period.end_time");

    /// <summary>
    /// Switches two badges together, one for the tab on the event screen and one for the calendar
    /// entry, so that they agree.
    /// </summary>
    private void SetRedPoints(string id, bool isOn)
    {
        RedPoints.SetHandleState($"{DataPath}.{id}", isOn);
        RedPoints.SetHandleState("activityCalendar.daily_activity_" + id, isOn);
    }

    private void OnUpdateDailyActData(XEvent e)
    {
        // Entries are grouped by event so that each goal list is written back once, however many
        // of its goals changed. Goals are matched by index, and entries for unknown goals are
        // dropped. The message spells the count hasnum, but the store keeps it as hasNum.
        foreach (var updates in e.ps.GetSubJsonTreeList("list").GroupBy(static entry => entry.GetString("activityId")))
        {
            var goals = GetGoalProgress(updates.Key);
            foreach (var entry in updates)
                foreach (var goal in goals.Where(goal => goal.GetInt("index") == entry.GetInt("index")))
                    (goal["hasNum"], goal["can"]) = (entry.GetInt("hasnum"), entry.GetInt("can"));
            // An event without stored goals is skipped, so a message about it doesn't create an
            // empty list.
            if (goals.Count > 0)
                Store.SetSubJsonTreeList($"{PlayerDataPath}.{updates.Key}.index_arr", goals);
        }
    }
}
