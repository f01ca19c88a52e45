namespace Movra.Game;

public partial class ZubCityController
{
    private const string KingdomSale = "2701";

    private EventController Events => Object.GetEventController();

    /// <summary>
    /// Shows a message that a building has been completed. Castle level 3 also starts the kingdom sale.
    /// </summary>
    public void ShowBuildCompleteMessage(string slotId)
    {
        var building = CurBuildingData(slotId);
        // Until the player confirms a new star, "build_lv" is one lower than the level reached, which is in "tips".
        var (type, level) =
            (building.GetString("build_id"), Math.Max(building.GetInt("build_lv"), building.GetInt("tips")));
        var name = Localization.Get(BuildingIdFindBuildingName(type));
        if (type == EnumBuildName.Castle && level == 3)
            OfferKingdomSale();
        UIMgr.instance.ShowMessage(level == 1
            ? Localization.Join(name, Localization.Get("Maincity_489"))
            : string.Format(Localization.Get("build_complete"), level, name));
    }

    /// <summary>
    /// Fires the events of a castle upgrade. Called with the new level when the upgrade starts or is bought at once.
    /// </summary>
    public void FireCastleUpgrade(int level)
    {
        FireLevelEvent("role_level_up", level);
        if (level == 3)
            GlobalManager.instance.guideMgr?.TriggerGuide("BuildStartUpgrade", "B1_3");
        if (level == 4)
            FireLevelEvent("tutorial_completed", level);
    }

    /// <summary>Shows the rewards of a castle upgrade. Each entry has an "itemId" and the amount as "diff".</summary>
    public void CityUpgradeRewardShow(List<JsonTree> rewards)
    {
        var items = new JsonTree();
        foreach (var reward in rewards)
            items[reward.GetString("itemId")] = reward.GetInt("diff");
        if (!items.IsEmpty)
            UICompensation.ShowQueue(UICompensation.CompensationType.castleUpgrade, "bonus_castle_up", "castle_up_tips",
                "s_ok", items);
    }

    private static void FireBuildComplete(string slotId) =>
        UIMgr.instance.eventService.FireEvent("build_complete", JsonTree.Create("idu", slotId));

    private static void FireMapBlock(string slotId) =>
        GlobalManager.instance.eventService.FireEvent("MapBlockEvent", JsonTree.Create("build_idu", slotId));

    private void ShowRewards(JsonTree reply)
    {
        if (reply.GetBool("show_star"))
            UIPingFen.Show();
        CityUpgradeRewardShow(reply.GetSubJsonTreeList("cityUpReward"));
    }

    private void FireLevelEvent(string name, int level)
    {
        Log.Info($"============= FireEvent:{name} CurLV:{level} =============");
        Events.FireEvent(name, JsonTree.Create("level", level));
    }

    private void OfferKingdomSale()
    {
        if (Store.GetInt("kingdomSale.last_time") >= 1
            || ConfigManager.GetConfig("payment_pc_h5", KingdomSale) is not { } sale)
            return;
        Store.UpdatePropertySet(new JsonTree
        {
            ["kingdomSale.pay_id"] = KingdomSale,
            // Store the end of the sale in seconds since the login.
            ["kingdomSale.last_time"] = sale.GetInt("duration_time") + Now - TimeMgr.instance.LoginTime,
        });
    }
}
