using static Movra.Game.ConfigManager;

namespace Movra.Game;

/// <summary>
/// The player's VIP level, points and time. Each privilege is applied by the feature that it belongs to.
/// </summary>
public class VIPController : XActorBehaviour
{
    public const string LevelTable = "payment_vip_effect";

    private const string LevelPath = "user_info.vip_lv", GreetedDayKey = "vip_day";
    private const int UnavailableLevel = 99;

    /// <summary>The "pop_type" with which the server asks the client to present the surprise boxes.</summary>
    private const int SurpriseBoxPopType = 3;

    private bool m_isGreeted;

    /// <summary>The VIP level that the player was last notified of.</summary>
    public int lv { get; private set; }

    private PropController Store => Object.GetPropController();

    /// <summary>Returns the lowest VIP level that has a privilege, or 99 if none has it.</summary>
    public static int GetVipLimitLv(string key) =>
        Table(LevelTable).SubTrees().Where(level => level.Row.HaveOwnValue("vip_effect." + key))
            .Select(static level => int.Parse(level.Key, CultureInfo.InvariantCulture)).Append(UnavailableLevel).Min();

    /// <summary>
    /// Returns the privileges of some levels in display order. The value of each privilege lists all these levels, as
    /// in "0/5/10".
    /// </summary>
    public static List<JsonTree> GetVIPEffects(List<string> group, JsonTree levelTable)
    {
        var levels = group.ConvertAll(level => levelTable.GetSubJsonTree(level + ".vip_effect") ?? JsonTree.Empty);
        return [.. levels.SelectMany(static effects => effects.GetKeys()).Distinct().OrderBy(getVipShowSort)
            .Select(key => JsonTree.Create(
                key, string.Join('/', levels.Select(effects => GetValue(key, effects.GetObject(key))))))];
    }

    /// <summary>Formats the value of a privilege for display, for example as "20%".</summary>
    public static string GetValue(string key, object? value)
    {
        var number = Convert.ToSingle(value ?? 0, CultureInfo.InvariantCulture);
        return key switch
        {
            "hero_preset" => Localization.Format("word_preset") + ((int)number + 1),
            "free_time" => $"{(int)number / 60}",
            "arena_fight" or "arena_free" or "barrier_fight" or "time_on" or "call_a" or "search_a" or "produce_g" or "produce_h"
                or "produce_l" or "produce_crystal" or "array_increase" or "power_time" or "add_elite_purchase_num" =>
                number.ToString(CultureInfo.InvariantCulture),
            _ => (number * 100).ToString("G7", CultureInfo.InvariantCulture) + "%",
        };
    }

    /// <summary>Returns the position of a privilege in lists; -1 if it has none.</summary>
    public static int getVipShowSort(string name)
    {
        var order = Row("kelda_rule", "vip_show");
        return int.Parse(order.GetKeys().Find(rank => order.GetString(rank) == name) ?? "-1",
            CultureInfo.InvariantCulture);
    }

    /// <summary>Requests the player's VIP data and passes it to the callback.</summary>
    public static void GetVipView(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("FeedAction.vipView", new JsonTree(), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Requests the VIP points and the flash sale of a new day.</summary>
    public void LoadNewDay() => GetVipView(view =>
    {
        var changes = new JsonTree();
        foreach (var key in (ReadOnlySpan<string>)["vip_score", "vip_lv", "vip_login", "vip_next_score"])
            changes["user_info." + key] = view.GetInt(key);
        if (view.GetInt("flash_time") is > 0 and var secondsLeft)
            changes["panic_buying.last_time"] =
                secondsLeft + TimeMgr.instance.GetTimeStamp() - TimeMgr.instance.LoginTime;
        Store.UpdatePropertySet(changes);
    });

    /// <summary>
    /// Called when the main screen shows the city. Once a day, except on the player's first day, shows the VIP points
    /// for signing in. Once per session, presents the surprise boxes if the server asks for it.
    /// </summary>
    public void ShowSignInRewards()
    {
        if (TaskController.isGuiding)
            return;
        var storage = Object.Need<PlayerLocalStorageController>();
        var today = TimeMgr.instance.GetTimeStamp() / ZubActivityController.SecondsPerDay;
        var lastDay = storage.GetInt(GreetedDayKey);
        storage.SetInt(GreetedDayKey, today);
        if (lastDay > 0 && lastDay != today)
            UILoginShowVip.ShowInQueue();
        if (!m_isGreeted && Store.GetInt("payment_first.pop_type") == SurpriseBoxPopType
            && Object.GetZubActivityController().CheckRandomBox())
            UIWelfareActivity.ShowInQueue(UIWelfareActivity.WelfareActivityConst.RandomGift);
        m_isGreeted = true;
    }

    public void UpdateVipTime(int vipTime) => SetProperty("user_info.vip_time", vipTime);

    public void UpdateVipScore(int score) => SetProperty("user_info.vip_score", score);

    public void UpdateVipLevel(int lv) => SetProperty(LevelPath, lv);

    public void UpdateSVipLevel(int lv) => SetProperty("svip_lv", lv);

    /// <param name="type">0 takes the items from the bag, 1 buys them.</param>
    public void AddVipPoint(string itemID, int num, int type, bool bol, UIEventCallback? cb) =>
        Use("FeedAction.addVipPoint", JsonTree.Create("item_id", itemID, "num", num, "type", type, "bol", bol),
            cb, reply =>
            {
                UpdateVipScore(reply.GetInt("vip_score"));
                UpdateVipLevel(reply.GetInt("vip_lv"));
            });

    /// <param name="type">0 takes the items from the bag, 1 buys them.</param>
    public void ActivateVIP(string itemID, int num, int type, bool bol, UIEventCallback? cb) =>
        Use("FeedAction.activateVip", JsonTree.Create("item_id", itemID, "num", num, "type", type, "bol", bol), cb,
            reply => UpdateVipTime(reply.GetInt("vip_time")));

    protected override void OnStart()
    {
        base.OnStart();
        lv = Store.GetInt(LevelPath);
        Store.SetPropertyChangeEventListener(LevelPath, this, _ =>
        {
            if (Store.GetInt(LevelPath) != lv)
                UIVIPLevelUp.ShowInQueue(lv, Store.GetInt(LevelPath));
            lv = Store.GetInt(LevelPath);
        });
    }

    private void SetProperty(string path, int value) => Store.UpdatePropertySet(new JsonTree { [path] = value });

    private void Use(string action, JsonTree form, UIEventCallback? cb, UIEventCallback apply)
    {
        var item = form.GetString("item_id");
        var usedCount = form.GetInt("type") == 0 ? form.GetInt("num") : 0;
        GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) =>
        {
            apply(reply);
            if (usedCount > 0)
                Object.GetZubItemController().RemoveItemData(item, usedCount);
            cb?.Invoke(reply);
        });
    }
}
