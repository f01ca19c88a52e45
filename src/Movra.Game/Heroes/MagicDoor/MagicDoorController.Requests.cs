namespace Movra.Game;

// Sends the requests of the magic door. Replies change heroes and slots without firing change events, so the event
// "Refersh_Magic_UI" tells the screens to update.
public partial class MagicDoorController
{
    private const int HeroesChanged = 0;
    private const int SlotsChanged = 1;

    public void ReqViewData() => Heroes.Request("heroSlotView", new JsonTree(), _ =>
    {
        // Waits a frame, because the slots in the reply are saved only after this callback.
        NextFrame(_ => FireUpdate(HeroesChanged));
    });

    /// <summary>Asks the player to confirm the price of the next slot, and then unlocks it.</summary>
    /// <param name="itemId">The currency: "D" or "RUNE".</param>
    public void UnlockLan(string itemId)
    {
        var next = GetUnlockLanCount() + 1;
        if (next > maxLanCount)
        {
            Log.Warning("no lan can unlock");
            return;
        }
        var price = GetUnlockLanNeedNums(next, itemId);
        UIBuyItemMessageBox.Show(itemId, price,
            Localization.Get(itemId == "D" ? "msg_magicGate_tips_7" : "msg_magicGate_tips_3"), _ =>
            {
                if (Shortage.CheckAffordable(itemId, price, Shortage.GetNotEnoughMessage(itemId)))
                    UnlockHeroSlot(itemId);
            });
    }

    public void UnlockHeroSlot(string itemId) =>
        Heroes.Request("unlockHeroSlot", JsonTree.Create("item_id", itemId), _ =>
    {
        SetUnlockLanCount(GetUnlockLanCount() + 1);
        FireUpdate(SlotsChanged);
    });

    /// <summary>Puts a hero into a slot.</summary>
    public void HeroUpToLan(string slot_id, string heroId) =>
        Heroes.Request("setHeroSlot", JsonTree.Create("hero_id", heroId, "slot_id", slot_id), reply =>
        {
            var (level, realLevel) = (reply.GetInt("lv"), reply.GetInt("old_lv"));
            GetLanInfoList()[slot_id] = JsonTree.Create("id", heroId, "lv", level, "old_lv", realLevel);
            Heroes.GetHeroServerDataByID(heroId)?.SetInt("old_lv", realLevel);
            UIMgr.instance.CloseUI("HeroSelectUI");
            CompleteMove(heroId, level, reply);
        });

    /// <summary>Takes a hero out of a slot, which starts the slot's cooldown.</summary>
    public void HeroDownFromLan(string slot_id, string heroId) =>
        Heroes.Request("unHeroSlot", JsonTree.Create("slot_id", slot_id), reply =>
        {
            GetLanInfoList()[slot_id] = JsonTree.Create("time", reply.GetInt("time"));
            Heroes.GetHeroServerDataByID(heroId)?.Remove("old_lv");
            CompleteMove(heroId, reply.GetInt("old_lv"), reply);
        });

    /// <summary>Pays diamonds to end a slot's cooldown at once.</summary>
    public void CleanHeroSlotTime(string slot_id) =>
        Heroes.Request("cleanHeroSlotTime", JsonTree.Create("slot_id", slot_id), _ =>
        {
            GetLanInfoList().GetSubJsonTree(slot_id)?.Remove("time");
            FireUpdate(SlotsChanged);
        });

    private void CompleteMove(string heroId, int level, JsonTree reply)
    {
        if (Heroes.GetHeroServerDataByID(heroId) is { } hero)
        {
            hero["lv"] = level;
            Object.GetGuideController().SetHandleState($"hero.{heroId}.up_lv", Heroes.HeroCanUpLV(hero, false));
        }
        SetStrongeHero(reply.GetSubJsonTree("hero_strong_list"));
        UIMgr.instance.CloseUI("HeroUpgradeInMagicDoorUI");
        FireUpdate(HeroesChanged);
    }

    private void FireUpdate(int type) =>
        Object.FireEvent(CommonEventName.Refersh_Magic_UI, JsonTree.Create("type", type));
}
