namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>
    /// Called for each request of the player. The first one of a day resets the daily counts and makes login rewards
    /// available.
    /// </summary>
    private void StartDayIfNew()
    {
        var today = _now / Calendar.SecondsPerDay;
        if (ServerData.Long("day") == today)
            return;
        ServerData["day"] = today;
        ServerData.Remove("vip_store");
        Data.Set("user_info.p_i_num", 0);
        Data.Set("lord.today_exchange", 0);
        var days = Data.Int("login_days") + 1;
        Data["login_days"] = days;
        foreach (var (id, row) in _tables["payment_login"])
            if (Data.Int("login_days_fn." + id) == 0)
                Data.Set("login_days_fn." + id, days >= row.Int("condition_day") ? 1 : 0);
        foreach (var feature in Feature.All)
            feature.StartDay(this);
        CountDeed(Deed.Login);
    }
}
