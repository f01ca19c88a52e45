namespace Movra.Game;

// Requests for energy, VIP points, the diamond factory and login rewards.
public partial class ZubItemController
{
    private const string CombinePath = "maincity.combine_diamond";

    /// <summary>
    /// Uses energy items. Asks first if they would raise the lord's energy above the limit for items.
    /// </summary>
    public void EnergyLimitTip(string itemId, int addEnergy, int selectNum, UIEventCallback? cb, bool is_use)
    {
        if (Lord.energy + (long)addEnergy * selectNum > Lord.UseItemEnergy)
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("EN_max_tips"), Use, null);
        else
            Use();

        void Use() => UseItems(itemId, selectNum, cb);
    }

    /// <summary>Converts the lord's experience beyond the maximum level into energy.</summary>
    public void EnergyAddByOverExp(int exp, UIEventCallback? cb) =>
        Request("ItemAction.addPowerByOverExp", JsonTree.Create("exp", exp), reply =>
        {
            Store.SetInt("lord.today_exchange", reply.GetInt("today_exchange"), false);
            cb?.Invoke(reply);
        });

    public void ActivateVip(int num, string itemId, int type, bool bol, UIEventCallback? cb) =>
        UseVipItems("FeedAction.activateVip", num, itemId, type, bol, cb);

    public void AddVipPoint(int num, string itemId, int type, bool bol, UIEventCallback? cb) =>
        UseVipItems("FeedAction.addVipPoint", num, itemId, type, bol, cb);

    /// <summary>Stores the new VIP points, level and end time, and congratulates the player on a new level.</summary>
    public void AddVipScore(JsonTree data)
    {
        var user = Store.GetSubJsonTree("user_info") ?? new JsonTree();
        var (oldLevel, newLevel) = (user.GetInt("vip_lv"), data.GetInt("vip_lv"));
        foreach (var key in (ReadOnlySpan<string>)["vip_score", "vip_lv", "vip_time"])
            user[key] = data.GetInt(key);
        Store.UpdatePropertySet(new JsonTree { ["user_info"] = user });
        if (newLevel > oldLevel)
            UIVIPLevelUp.ShowInQueue(oldLevel, newLevel);
    }

    /// <summary>Starts to produce diamonds from materials.</summary>
    public void CombineDiamond(string type, UIEventCallback? cb) =>
        Request("FriendAction.combineDiamond", JsonTree.Create("type", type), reply =>
        {
            if (cb is null)
                return;
            AddCombineDiamondData(reply);
            cb(reply);
        });

    public void AddCombineDiamondData(JsonTree data) => Store.UpdatePropertySet(new JsonTree
    {
        [CombinePath] = JsonTree.Create("end_time", data.GetInt("end_time"), "type", data.GetString("type")),
    });

    /// <summary>Collects the finished diamonds.</summary>
    public void GetCombineDiamond(UIEventCallback? cb) =>
        Request("FriendAction.getCombineDiamond", new JsonTree(), reply =>
    {
        if (cb is null)
            return;
        cb(reply);
        RemoveCombineDiamondData();
    });

    public void RemoveCombineDiamondData() => Store.UpdatePropertySet(new JsonTree { [CombinePath] = null });

    public void DiamondGiftList(UIEventCallback? cb) =>
        Request("GiftAction.diamondGiftList", new JsonTree(), reply => cb?.Invoke(reply));

    /// <summary>Claims the reward for signing in on a number of days.</summary>
    public void GetLoginInsReward(string index, StdCallbackFunc? cb) =>
        Request("FeedAction.getAccuLoginReward", JsonTree.Create("index", index), reply =>
        {
            if (reply.ContainsKey("syncItem"))
            {
                var gains = new JsonTree();
                foreach (var change in reply.GetSubJsonTreeList("syncItem"))
                    if (change.GetInt("diff") is >= 0 and var diff)
                        gains[change.GetString("itemId")] = diff;
                UITaskReward.Show(gains, null, 0, 0, UITaskReward.FlowType.ToMainUI, Vector3.Zero, null, null, 0);
            }
            foreach (var hero in reply.GetSubJsonTreeList("h_list"))
                Object.GetHeroController().AddHeroData(hero);
            Store.SetInt("login_days_fn." + index, 2);
            cb?.Invoke();
        });

    private void UseEnergyItem(JsonTree item, int targetEnergy, UIEventCallback? cb)
    {
        var (id, energyPerItem) = (item.GetString("id"), item.GetInt("effect.en"));
        var needed = (int)MathF.Ceiling((float)Math.Max(0, targetEnergy - Lord.energy) / Math.Max(1, energyPerItem));
        var count = GetItemCount(id);
        if (count == 1)
            EnergyLimitTip(id, energyPerItem, 1, cb, false);
        else
            UIUseItems.ShowUI(id, count, needed, false,
                choice => EnergyLimitTip(id, energyPerItem, choice.GetInt("useNum"), cb, true));
    }

    private void UseVipItems(string method, int num, string itemId, int type, bool bol, UIEventCallback? cb) =>
        Request(method, JsonTree.Create("num", num, "item_id", itemId, "type", type, "bol", bol), reply =>
        {
            if (cb is null)
                return;
            if (!reply.IsEmpty)
            {
                RemoveItemData(itemId, reply.GetInt("num", num));
                AddVipScore(reply);
            }
            cb(reply);
        });
}
