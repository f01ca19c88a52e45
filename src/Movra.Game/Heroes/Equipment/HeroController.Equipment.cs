namespace Movra.Game;

// What heroes wear: a piece in each of the slots "military.pos_1" to "pos_5". A piece's level follows from the
// experience in it.
public partial class HeroController
{
    public const int EquipSlots = 5;

    /// <summary>What a hero wears in a slot, or null.</summary>
    /// <param name="with_item_cfg">The item's configuration stands behind the piece's own data.</param>
    public static JsonTree? GetHeroEquip(JsonTree? hero, int slot, bool with_item_cfg = false)
    {
        if (hero?.GetSubJsonTree($"military.pos_{slot}") is not { IsEmpty: false } piece)
            return null;
        if (with_item_cfg)
            piece.prototype ??= ConfigManager.GetConfig("item", piece.GetString("id"));
        return piece;
    }

    /// <summary>What one of the player's heroes wears in a slot now, or null.</summary>
    public static JsonTree? GetHeroEquip(string hero_id, int slot) =>
        GetHeroEquip(GlobalManager.main_actor?.FindPropController()?.GetSubJsonTree($"{HadPath}.{hero_id}"),
            slot, true);

    public static int GetHeroEquipLv(JsonTree? e) =>
        e is not null && e.ContainsKey("unid") ? GetHeroEquipLv(e.GetString("id"), e.GetInt("exp")) : 0;

    public static int GetHeroEquipLv(string itemId, int exp)
    {
        var (needed, reached) = (0, 0);
        foreach (var (_, level) in ConfigManager.GetConfig("hero_eq", itemId) ?? JsonTree.Empty)
        {
            needed += (level as JsonTree)?.GetInt("cost_exp") ?? 0;
            if (exp < needed)
                break;
            reached++;
        }
        return Math.Max(0, reached - 1);
    }

    public static int GetHeroEquipMaxLv(string? equipId)
    {
        if (ConfigManager.GetConfig("hero_eq", equipId) is { } levels)
            return levels.Count - 1;
        if (equipId is not null)
            Log.Error("error GetHeroEquipMaxLv " + equipId);
        return 0;
    }

    /// <summary>The experience that a piece holds when it has just reached a level.</summary>
    public static int GetHeroEquipLvTotalExp(string? equipId, int lv) =>
        Enumerable.Range(0, Math.Max(0, lv + 1)).Sum(level => EquipLevel(equipId, level).GetInt("cost_exp"));

    /// <summary>What the second set of properties has more than the first.</summary>
    public static JsonTree CompaerNcp(JsonTree? ncpA, JsonTree? ncpB)
    {
        var a = ncpA ?? JsonTree.Empty;
        var b = ncpB ?? JsonTree.Empty;
        var difference = new JsonTree();
        foreach (var name in a.GetKeys().Union(b.GetKeys()))
            difference[name] = b.GetFloat(name) - a.GetFloat(name);
        return difference;
    }

    /// <summary>Lets what has changed rise as a list, by as much as the whole numbers of the pages do.</summary>
    public static void FlowPropChange(JsonTree? ncp_old, JsonTree? ncp_new)
    {
        UIFlowList.FlowNcpChangeList(CompaerNcp(Whole(ncp_old), Whole(ncp_new)));

        static JsonTree Whole(JsonTree? ncp)
        {
            var whole = new JsonTree();
            foreach (var name in ncp?.GetKeys() ?? [])
                whole[name] = MathF.Round(ncp!.GetFloat(name), MidpointRounding.AwayFromZero);
            return whole;
        }
    }

    /// <summary>Whether the bag holds the experience, and the purse the money, for a piece's next level.</summary>
    /// <param name="equip_stone">The bag's items of experience for equipment.</param>
    public bool CanHeroEquipStrengthByEquip(JsonTree? equip, List<JsonTree> equip_stone)
    {
        if (equip is null)
            return false;
        var id = equip.GetString("id");
        var level = GetHeroEquipLv(equip);
        if (EquipLevel(id, level + 1) is not { IsEmpty: false } next)
            return false;
        long lacking = GetHeroEquipLvTotalExp(id, level + 1) - equip.GetInt("exp");
        if (Lord.M < next.GetInt("coefficient") * lacking)
            return false;
        lacking -= equip_stone.Sum(item =>
            (long)Items.GetItemCount(item.GetString("id")) * item.GetInt("effect.eq_exp"));
        return lacking <= 0
            || lacking <= Items.GetHeroEquipList(null, false)
                .Sum(piece => (long)piece.GetInt("num") * Items.GetEquipTotalExp(piece));
    }

    /// <summary>The player's heroes for whom a piece would be better than what they wear.</summary>
    public List<JsonTree> GetEquipBattleHeroCurEquip(string id, int lv)
    {
        var row = EquipLevel(id, lv);
        return GetOwnHeros(hero => hero.GetInt("hero_type") == row.GetInt("hero_type")
            && (GetHeroEquip(hero, row.GetInt("pos")) is not { } worn
                || ZubItemController.GetEquipStrength(worn) < row.GetInt("strength")));
    }

    /// <summary>What a hero's pieces add up to; null when he wears none.</summary>
    public JsonTree? GetHeroAllEquipProp(string hero_id) =>
        GetHeroServerDataByID(hero_id) is { } hero && hero.GetSubJsonTree("military") is { IsEmpty: false }
            ? GetHeroAllEquipCp(hero) : null;

    public void SetEquip(string hero_idu, int position, JsonTree equip, UIEventCallback? cb) => ChangeEquip(
        "militarySet",
        JsonTree.Create("hero_idu", hero_idu, "position", position, "hero_equip_id", equip.GetString("unid")),
        (slots, _) => slots[$"pos_{position}"] = equip, cb);

    /// <summary>Puts on the best that the bag holds.</summary>
    public void SetAllEquip(string hero_idu, UIEventCallback? cb) =>
        ChangeEquip("militarySetAll", JsonTree.Create("hero_idu", hero_idu), (slots, reply) =>
        {
            UIMgr.instance.PlaySound("sound/click_Wear", "Voice_Sound2");
            TakeSlots(slots, reply);
        }, cb);

    public void DelEquip(string hero_idu, int postion, UIEventCallback? cb) => ChangeEquip(
        "militaryDel", JsonTree.Create("hero_idu", hero_idu, "position", postion),
        (slots, _) => slots.Remove($"pos_{postion}"), cb);

    public void DelAllEquip(string hero_idu, UIEventCallback? cb) =>
        ChangeEquip("militaryDelAll", JsonTree.Create("hero_idu", hero_idu), static (slots, _) => slots.Clear(), cb);

    /// <summary>Feeds a worn piece.</summary>
    /// <param name="hero_equip_idus">Counts of spare pieces by their own ids.</param>
    /// <param name="item_ids">Counts of items of experience.</param>
    public void HeroEquipUpLv(string hero_idu, int position, JsonTree hero_equip_idus, JsonTree item_ids,
        UIEventCallback? cb) => Request(
            "heroEquipUpLv",
            JsonTree.Create("hero_idu", hero_idu, "position", $"pos_{position}", "hero_equip_ids", hero_equip_idus,
                "item_ids", item_ids),
            reply =>
            {
                ApplyEquipReply(hero_idu, reply, slots => TakeSlots(slots, reply));
                Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
                cb?.Invoke(reply);
            });

    private static JsonTree EquipLevel(string? id, int lv) =>
        ConfigManager.GetConfig("hero_eq", id)?.GetSubJsonTree($"{lv}") ?? JsonTree.Empty;

    /// <summary>A reply names the slots that have changed by their bare numbers.</summary>
    private static void TakeSlots(JsonTree slots, JsonTree reply)
    {
        foreach (var (slot, piece) in reply.GetSubJsonTree("military") ?? JsonTree.Empty)
            if (piece is JsonTree)
                slots["pos_" + slot] = piece;
    }

    private void ChangeEquip(string action, JsonTree form, Action<JsonTree, JsonTree> change, UIEventCallback? cb)
    {
        var id = form.GetString("hero_idu");
        var before = GetHeroAllEquipProp(id);
        Request(action, form, reply =>
        {
            ApplyEquipReply(id, reply, slots => change(slots, reply));
            FlowPropChange(before, GetHeroAllEquipProp(id));
            cb?.Invoke(reply);
        });
    }

    private void ApplyEquipReply(string hero_id, JsonTree reply, Action<JsonTree> changeSlots)
    {
        Lord.SetLordSword(reply.GetInt("lord_sword"));
        Items.UpdateHeroEquip(reply.GetSubJsonTree("hero_equip_new"));
        if (GetHeroServerDataByID(hero_id) is not { } hero)
            return;
        var changes = new JsonTree();
        var slots = hero.GetSubJsonTree("military") ?? new JsonTree();
        changeSlots(slots);
        SetHeroSwordToJsonTree(hero_id, reply.GetInt("sword"), changes);
        changes[PathOf(hero_id, "military")] = slots;
        Store.UpdatePropertySet(changes);
    }
}
