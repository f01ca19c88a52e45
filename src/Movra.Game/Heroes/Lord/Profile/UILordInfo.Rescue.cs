namespace Movra.Game;

// Shows what has happened to a dead or captured lord, and the ways to get him back.
public partial class UILordInfo
{
    private const string Rebirth = "REBIRTH";

    private void SetupRescueButtons()
    {
        OnTap("FreeResurgenceBtn", () => City.LordRebirth(1, _ => UpdateLordData()));
        OnTap("RansomBtn", () => City.GiveRansom(CloseUI));
        OnTap("ResurgenceBtn", () => UIResetLordGenius.Show(Rebirth, "", () =>
        {
            if (Items.GetItemCount(Rebirth) > 0 || Shortage.CheckAffordable("D", City.ItemIdGetItemSell(Rebirth)))
                City.LordRebirth(0, _ => UpdateLordData());
        }));
        OnTap("SpeedDiedBtn",
            () => UIResetLordGenius.Show("POISON", "", () => City.PrisonPoison(_ => UpdateLordData())));
    }

    private void UpdateLordNoExistInfo(bool isDead)
    {
        if (Store.GetSubJsonTree("lord.jail") is not { } jail)
        {
            Log.Info("jail data is Null");
            return;
        }
        var panel = xSubObject("LordNoExist");
        var secondsLeft = jail.GetInt("eTime") - TimeMgr.instance.GetTimeStamp();
        var status = jail.GetInt("status");
        var ransom = jail.GetInt("ransom");
        panel.SetTextKey("Lbl", !isDead ? $"prison_state_{Math.Clamp(status, 1, 4)}" : secondsLeft > 0
            ? "prison_9" : "prison_10");
        panel.SetText("outlook", !isDead && status is >= 2 and <= 4 ? Text($"prison_outlook_{status}") : "");
        panel.SetActive("ResurgenceBtn", isDead && secondsLeft > 0);
        panel.SetActive("FreeResurgenceBtn", isDead && secondsLeft <= 0);
        panel.SetActive("SpeedDiedBtn", !isDead && status is 2 or 4);
        panel.SetActive("RansomBtn", !isDead && secondsLeft > 0 && ransom >= 1);
        panel.SetText("need", $"{ransom:N0}");
        if (secondsLeft > 0)
            panel.StartTimer(secondsLeft, jail.GetInt("eTime") - jail.GetInt("sTime"), UpdateLordData, empties: true);
        else
            panel.SetText("Time", "00:00:00");
        if (!isDead)
            DrawPortrait(Object, jail, "PrisonInfo/captor");
    }
}
