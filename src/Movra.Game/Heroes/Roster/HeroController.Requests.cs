namespace Movra.Game;

// Sends requests that change heroes, and saves the results that the server returns.
public partial class HeroController
{
    /// <param name="cb">Called after the new hero has been shown to the player, or at once if the reply contains no
    /// hero.</param>
    public void SummonHero(string hero_id, UIEventCallback? cb) =>
        Request("summonHero", JsonTree.Create("hero_id", hero_id), reply =>
        {
            if (reply.GetSubJsonTree("summon") is not { } summoned)
            {
                cb?.Invoke(reply);
                return;
            }
            foreach (var hero in summoned.Values.OfType<JsonTree>())
                AddHeroData(hero);
            RedPoints.SetHandleState($"hero.{hero_id}.activate", false);
            UIShowLotteryHero.Show(JsonTree.Create("hero_idu", hero_id), false, () => cb?.Invoke(reply), false);
        });

    /// <param name="lv">The level to reach. If the hero already has it, nothing is sent and the callback isn't
    /// called.</param>
    public void HeroUpLv(string heroId, int lv, UIEventCallback? cb)
    {
        if (GetHeroByID(heroId) is not { } before || before.GetInt("lv") == lv)
            return;
        Request("UpLv", JsonTree.Create("heroId", heroId, "lv", lv), reply =>
        {
            SetHeroLv(heroId, reply.GetInt("lv"), reply.GetInt("sword"));
            Lord.SetLordSword(reply.GetInt("lord_sword"));
            FlowPropChange(before.GetSubJsonTree("n_cp"), GetHeroByID(heroId)?.GetSubJsonTree("n_cp"));
            CheckHeroRed();
            cb?.Invoke(reply);
        });
    }

    /// <param name="item">The number of experience items to use, by item id.</param>
    public void AddHeroExp(string hero_id, JsonTree item, StdCallbackFunc? cb) =>
        Request("lvUp", JsonTree.Create("hero_idu", hero_id, "item", item), reply =>
        {
            SetHeroLv(reply);
            Items.RemoveItemsData(item);
            cb?.Invoke();
        });

    /// <param name="cb">Called with the reply, or at once with null if the hero can't get another star.</param>
    public void LvUpStar(string hero_idu, Action<JsonTree?>? cb)
    {
        if (!HeroCanUpStar(GetHeroServerDataByID(hero_idu), out _, out var stones))
        {
            cb?.Invoke(null);
            Log.Warning("can not LvUpStar " + hero_idu);
            return;
        }
        Request("lvUpStar", JsonTree.Create("hero_idu", hero_idu), reply =>
        {
            SetHeroStarData(hero_idu, GetHeroStar(hero_idu) + 1, stones);
            SetPowers(hero_idu, reply);
            cb?.Invoke(reply);
        });
    }

    /// <param name="type">1 trains once; 2 trains until the hero reaches the next quality or the items run out.</param>
    /// <param name="lastPower">Not used.</param>
    public void BreachHero(int type, string hero_id, int lastPower, UIEventCallback? cb) =>
        Request("breachHero", JsonTree.Create("type", type, "hero_id", hero_id), reply =>
        {
            Items.RemoveItemsData(reply.GetSubJsonTree("del_item_list") ?? JsonTree.Empty);
            SetHeroQualityData(hero_id, reply.GetInt("quality"));
            SetHeroBrechData(hero_id, reply.GetInt("brech"), reply.GetBool("break_flag"));
            SetPowers(hero_id, reply);
            cb?.Invoke(reply);
        });

    /// <summary>Resets a hero to level 1, takes off all equipment, and turns off the hero's badges.</summary>
    public void reqResetHeroLv(string heroId, UIEventCallback? cb) =>
        Request("resetHeroLv", JsonTree.Create("heroId", heroId), reply =>
        {
            WeakGuideManager._lastResetHero = 1;
            SetHeroLv(heroId, reply.GetInt("lv"), reply.GetInt("sword"));
            ApplyEquipReply(heroId, reply, static slots => slots.Clear());
            RedPoints.SetHeroRedPointOpenState(heroId, false);
            cb?.Invoke(reply);
        });

    /// <summary>Exchanges universal stones for the soul stones of one hero.</summary>
    /// <param name="id">The id of the universal stone.</param>
    /// <param name="item_id">The id of the hero's soul stone.</param>
    public void HerosExchang(string id, int num, string item_id, UIEventCallback? cb, bool show_message)
    {
        if (num <= 0 || GetHeroByStoneId(item_id) is null)
        {
            if (show_message)
                UIMgr.instance.ShowMessage(num <= 0 ? Shortage.GetNotEnoughMessage(id) : "word_locked");
            return;
        }
        Request("herosExchang", JsonTree.Create("id", id, "num", num, "item_id", item_id), reply =>
        {
            if (show_message)
                UIMgr.instance.ShowMessage("msg_exchange_suc");
            cb?.Invoke(reply);
        });
    }

    /// <summary>
    /// Sends a request about heroes. Before the callback, saves the changed fields of heroes that the reply may contain
    /// as "hero_sync"; after the callback, saves the slots of the magic door in "hero_slot_view".
    /// </summary>
    internal void Request(string action, JsonTree form, UIEventCallback? onSuccess) =>
        GlobalManager.requestMgr.Request("HeroAction." + action, form, (_, _, _, reply) =>
        {
            foreach (var (id, fields) in reply.GetSubJsonTree("hero_sync") ?? JsonTree.Empty)
                GetHeroServerDataByID(id)?.Merge(fields as JsonTree ?? JsonTree.Empty);
            onSuccess?.Invoke(reply);
            if (reply.GetSubJsonTree("hero_slot_view") is { } slots)
                Object.GetMagicDoorController().UpdateHeroData(JsonTree.Create("hero_slot_view", slots));
        });

    private void SetPowers(string hero_id, JsonTree reply)
    {
        SetHeroSword(hero_id, reply.GetInt("sword"));
        Lord.SetLordSword(reply.GetInt("lord_sword"));
    }
}
