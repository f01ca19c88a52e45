namespace Movra.Game;

// Reads and changes the equipment that heroes wear: one piece in each of the slots "military.pos_1" to
// "military.pos_5". A piece's level is calculated from its experience.
public partial class HeroController
{
    public const int EquipSlotCount = 5;

    /// <summary>Returns the piece that a hero wears in a slot, or null.</summary>
    /// <param name="with_item_cfg">Whether the piece also gets the item's row as its prototype, so that the row's
    /// columns can be read from the piece.</param>
    public static JsonTree? GetHeroEquip(JsonTree? hero, int slot, bool with_item_cfg = false)
    {
        if (hero?.GetSubJsonTree($"military.pos_{slot}") is not { IsEmpty: false } piece)
            return null;
        if (with_item_cfg)
            piece.prototype ??= ConfigManager.GetConfig("item", piece.GetString("id"));
        return piece;
    }

    /// <summary>Returns the piece that one of the player's heroes currently wears in a slot, or null.</summary>
    public static JsonTree? GetHeroEquip(string hero_id, int slot) =>
        GetHeroEquip(GlobalManager.main_actor?.FindPropController()?.GetSubJsonTree($"{HadPath}.{hero_id}"),
            slot, true);

    public static int GetHeroEquipLv(JsonTree? equip) =>
        equip is not null && equip.ContainsKey("unid") ? GetHeroEquipLv(equip.GetString("id"), equip.GetInt("exp")) : 0;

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

    /// <summary>Returns the total experience that a piece needs to reach a level from the beginning.</summary>
    public static int GetHeroEquipLvTotalExp(string? equipId, int lv) =>
        Enumerable.Range(0, Math.Max(0, lv + 1)).Sum(level => EquipLevelRow(equipId, level).GetInt("cost_exp"));

    /// <summary>
    /// Returns the change from the first set of attributes to the second: the second minus the first.
    /// </summary>
    public static JsonTree CompaerNcp(JsonTree? ncpA, JsonTree? ncpB)
    {
        var a = ncpA ?? JsonTree.Empty;
        var b = ncpB ?? JsonTree.Empty;
        var difference = new JsonTree();
        foreach (var name in a.GetKeys().Union(b.GetKeys()))
            difference[name] = b.GetFloat(name) - a.GetFloat(name);
        return difference;
    }

    /// <summary>
    /// Shows how the attributes have changed, as texts that rise over the screen. Values are rounded first, so that the
    /// differences match the whole numbers on the screens.
    /// </summary>
    public static void FlowPropChange(JsonTree? ncp_old, JsonTree? ncp_new)
    {
        UIFlowList.FlowNcpChangeList(CompaerNcp(RoundValues(ncp_old), RoundValues(ncp_new)));

        static JsonTree RoundValues(JsonTree? ncp)
        {
            var whole = new JsonTree();
            foreach (var name in ncp?.GetKeys() ?? [])
                whole[name] = MathF.Round(ncp!.GetFloat(name), MidpointRounding.AwayFromZero);
            return whole;
        }
    }

    /// <summary>
    /// Whether the player has enough materials and money to raise a piece of equipment to its next level.
    /// </summary>
    /// <param name="equip_stone">The items in the bag that give experience to equipment.</param>
    public bool CanHeroEquipStrengthByEquip(JsonTree? equip, List<JsonTree> equip_stone)
    {
        if (equip is null)
            return false;
        var id = equip.GetString("id");
        var level = GetHeroEquipLv(equip);
        if (EquipLevelRow(id, level + 1) is not { IsEmpty: false } next)
            return false;
        long missingExp = GetHeroEquipLvTotalExp(id, level + 1) - equip.GetInt("exp");
        if (Lord.M < next.GetInt("coefficient") * missingExp)
            return false;
        missingExp -= equip_stone.Sum(item =>
            (long)Items.GetItemCount(item.GetString("id")) * item.GetInt("effect.eq_exp"));
        return missingExp <= 0
            || missingExp <= Items.GetHeroEquipList(null, false)
                .Sum(piece => (long)piece.GetInt("num") * Items.GetEquipTotalExp(piece));
    }

    /// <summary>
    /// Returns the player's heroes who can wear this piece, and whose slot for it is empty or holds a weaker piece.
    /// </summary>
    public List<JsonTree> GetEquipBattleHeroCurEquip(string id, int lv)
    {
        var row = EquipLevelRow(id, lv);
        return GetOwnHeros(hero => hero.GetInt("hero_type") == row.GetInt("hero_type")
            && (GetHeroEquip(hero, row.GetInt("pos")) is not { } worn
                || ZubItemController.GetEquipStrength(worn) < row.GetInt("strength")));
    }

    /// <summary>Returns the sum of the attributes of a hero's equipment, or null if the hero wears none.</summary>
    public JsonTree? GetHeroAllEquipProp(string hero_id) =>
        GetHeroServerDataByID(hero_id) is { } hero && hero.GetSubJsonTree("military") is { IsEmpty: false }
            ? GetHeroAllEquipCp(hero) : null;

    public void SetEquip(string hero_idu, int position, JsonTree equip, UIEventCallback? cb) => ChangeEquip(
        "militarySet",
        JsonTree.Create("hero_idu", hero_idu, "position", position, "hero_equip_id", equip.GetString("unid")),
        (slots, _) => slots[$"pos_{position}"] = equip, cb);

    /// <summary>Replaces the hero's equipment with stronger pieces from the bag, where there are any.</summary>
    public void SetAllEquip(string hero_idu, UIEventCallback? cb) =>
        ChangeEquip("militarySetAll", JsonTree.Create("hero_idu", hero_idu), (slots, reply) =>
        {
            UIMgr.instance.PlaySound("sound/click_Wear", "Voice_Sound2");
            UpdateSlots(slots, reply);
        }, cb);

    public void DelEquip(string hero_idu, int postion, UIEventCallback? cb) => ChangeEquip(
        "militaryDel", JsonTree.Create("hero_idu", hero_idu, "position", postion),
        (slots, _) => slots.Remove($"pos_{postion}"), cb);

    public void DelAllEquip(string hero_idu, UIEventCallback? cb) =>
        ChangeEquip("militaryDelAll", JsonTree.Create("hero_idu", hero_idu), static (slots, _) => slots.Clear(), cb);

    /// <summary>Raises a worn piece by consuming spare pieces and items.</summary>
    /// <param name="hero_equip_idus">The number of spare pieces to consume, by the id of the individual piece.</param>
    /// <param name="item_ids">The number of experience items to consume, by item id.</param>
    public void HeroEquipUpLv(string hero_idu, int position, JsonTree hero_equip_idus, JsonTree item_ids,
        UIEventCallback? cb) => Request(
            "heroEquipUpLv",
            JsonTree.Create("hero_idu", hero_idu, "position", $"pos_{position}", "hero_equip_ids", hero_equip_idus,
                "item_ids", item_ids),
            reply =>
            {
                ApplyEquipReply(hero_idu, reply, slots => UpdateSlots(slots, reply));
                Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
                cb?.Invoke(reply);
            });

    private static JsonTree EquipLevelRow(string? id, int lv) =>
        ConfigManager.GetConfig("hero_eq", id)?.GetSubJsonTree($"{lv}") ?? JsonTree.Empty;

    /// <summary>
    /// Copies the changed slots from a reply. The reply names them by number only: "1" instead of "pos_1".
    /// </summary>
    private static void UpdateSlots(JsonTree slots, JsonTree reply)
    {
        foreach (var (slot, piece) in reply.GetSubJsonTree("military") ?? JsonTree.Empty)
            if (piece is JsonTree)
                slots["pos_" + slot] = piece;
    }

    private void ChangeEquip(string action, JsonTree form, Action<JsonTree, JsonTree> changeSlots, UIEventCallback? cb)
    {
        var id = form.GetString("hero_idu");
        var oldAttributes = GetHeroAllEquipProp(id);
        Request(action, form, reply =>
        {
            ApplyEquipReply(id, reply, slots => changeSlots(slots, reply));
            FlowPropChange(oldAttributes, GetHeroAllEquipProp(id));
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
