namespace Movra.Server;

/// <summary>Handles VIP, login rewards, gift codes, events and the tavern.</summary>
internal sealed partial class FeedAction : GameAction
{
    /// <summary>
    /// The item that represents VIP time in the list of city buffs, even if the time came from another item.
    /// </summary>
    private const string VipTimeItem = "VIPT1";

    public void vipView()
    {
        foreach (var key in (string[])["vip_score", "vip_lv", "vip_time", "vip_login", "vip_next_score"])
            Reply[key] = Player.Data.Long("user_info." + key);
        if (new Offers(Player) is var offers && offers.CurrentPack(Offers.Flash) != null)
            Reply["flash_time"] = offers.SecondsLeft(Offers.Flash);
    }

    public void activateVip() => UseVipItems("vip_time", amount =>
    {
        var end = Math.Max(Now, Player.Data.Long("user_info.vip_time")) + amount;
        Player.Data.Set("user_info.vip_time", end);
        foreach (var (buff, _) in Tables["kelda_rule"]["vip_time_buff"].Members())
            Player.SetTimedBuff(buff, Tables["kelda_rule"].Double("vip_time_buff." + buff), end);
        new CityBuffs(Player).Add(VipTimeItem, end);
        Player.PushValue("mainCityBuff.buff_info");
    });

    public void addVipPoint() => UseVipItems("vip_score", Player.AddVipPoints,
        Tables["payment_vip_effect"].Max(static level => level.Value.Long("need_score"))
            - Player.Data.Long("user_info.vip_score"));

    /// <summary>Claims the reward for a number of login days.</summary>
    public void getAccuLoginReward()
    {
        var index = Form.Id("index");
        var path = "login_days_fn." + index;
        var row = Tables["payment_login"].Tree(index);
        var state = Player.Data.Int(path);
        if (row == null || state == 2 || state == 0 && Player.Data.Int("user_info.vip_lv") < row.Int("condition_vip"))
            throw new RefusalException("msg_impossible_check");
        ListsCurrenciesAsItems = true;
        foreach (var (_, group) in row["reward"].Members())
            Player.Gain(group);
        Player.Data.Set(path, 2);
    }

    public void viewCompensateReward() => Reply["item_list"] = Player.Data["compensate_reward"]?.DeepClone();

    public void getCompensateReward()
    {
        Player.Gain(Player.Data.Remove("compensate_reward", out var reward)
            ? reward
            : throw new RefusalException("msg_impossible_check"));
        Player.Data["compensate_reward_fn"] = 2;
    }

    /// <summary>
    /// Redeems a gift code, which may be typed in upper or lower case. A player can redeem each code once.
    /// </summary>
    public void activateSerialNumber()
    {
        var code = Form.Text("code").Trim().ToUpperInvariant();
        var gift = Tables["gift_code"][code] ?? throw new RefusalException("msg_gift_code_unknown");
        var redeemedCodes = Player.ServerData.GetOrAdd("gift_codes");
        if (redeemedCodes.ContainsKey(code))
            throw new RefusalException("msg_gift_code_used");
        redeemedCodes[code] = Now;
        Player.Gain(gift);
    }

    /// <summary>
    /// Uses VIP items, or buys them for diamonds and uses them at once. The reply's "num" is the number of used items,
    /// which clients subtract from the bag themselves.
    /// </summary>
    /// <param name="maxAmount">The amount that can still be added. Items that aren't needed to reach it are
    /// kept.</param>
    private void UseVipItems(string effectKey, Action<long> apply, long maxAmount = long.MaxValue)
    {
        var (item, count) = (Form.Id("item_id"), Form.Int("num"));
        var amountPerItem = Tables["item"].Long($"{item}.effect.{effectKey}");
        if (count < 1 || amountPerItem < 1)
            throw new RefusalException("msg_use_failed");
        if (maxAmount < 1)
            throw new RefusalException("msg_code_118");
        Reply["num"] = count = (int)Math.Min(count, (maxAmount - 1) / amountPerItem + 1);
        if (Form.Int("type") == 0)
            Player.ChangeGoodsSilently(item, -count);
        else if (Tables["item_sell"].Long(item + ".D_purchase") is > 0 and var price)
            Player.ChangeGoods("D", -count * price);
        else
            throw RefusalException.Impossible();
        apply(checked(amountPerItem * count));
        vipView();
    }
}
