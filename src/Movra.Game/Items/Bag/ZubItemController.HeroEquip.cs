namespace Movra.Game;

// Hero equipment. Each piece is an entry of its own with its own experience, not a count.
public partial class ZubItemController
{
    private const string EquipPath = "bagView.hero_equip_new";

    private static readonly int[] s_itemQualities = [1, 2, 3, 3, 4, 4, 5, 5, 6, 6];

    /// <summary>The quality whose colours a piece of equipment of quality 1 to 10 has.</summary>
    public static int EquipQualityToItemQuality(int quality) =>
        s_itemQualities[Math.Clamp(quality, 1, s_itemQualities.Length) - 1];

    /// <summary>
    /// Makes the pieces in the bag those of a list. Pieces that stay keep their objects, and nobody is told.
    /// </summary>
    /// <param name="data">All pieces by id; null empties the bag, which is told.</param>
    public void UpdateHeroEquip(JsonTree? data)
    {
        if (data is null)
        {
            Store.SetSubJsonTree(EquipPath, new JsonTree());
            return;
        }
        var own = Store.GetSubJsonTree(EquipPath);
        if (own is null)
            Store.SetSubJsonTree(EquipPath, own = new JsonTree(), false);
        foreach (var uid in own.GetKeys())
        {
            if (data.GetSubJsonTree(uid) is not { } piece || piece.GetInt("num") < 1)
                own.Remove(uid);
            else if (own.GetSubJsonTree(uid) is { } kept && !ReferenceEquals(kept, piece))
                kept.Merge(piece);
        }
        foreach (var (uid, value) in data)
            if (value is JsonTree piece && piece.GetInt("num") >= 1 && !own.ContainsKey(uid))
                own[uid] = piece;
    }

    public JsonTree? GetHeroEquip(string uid) => Store.GetSubJsonTree($"{EquipPath}.{uid}");

    /// <summary>All pieces of known kinds.</summary>
    /// <param name="with_item_cfg">The item's configuration stands behind each piece.</param>
    public List<JsonTree> GetHeroEquipList(Comparison<JsonTree>? comparer, bool with_item_cfg)
    {
        var pieces = new List<JsonTree>();
        foreach (var (uid, value) in Store.GetSubJsonTree(EquipPath) ?? JsonTree.Empty)
        {
            if (value is not JsonTree piece || LevelsOf(piece.GetString("id")) is null)
                continue;
            if (!piece.HaveOwnValue("unid"))
                piece["unid"] = uid;
            if (with_item_cfg)
                piece.prototype = GetItemCfg(piece.GetString("id"));
            pieces.Add(piece);
        }
        if (comparer is not null)
            pieces.Sort(comparer);
        return pieces;
    }

    /// <summary>Puts the item's configuration behind a piece that has none yet, and gives it.</summary>
    public JsonTree? SetEquipItemCfg(JsonTree? equip)
    {
        if (equip is null || GetItemCfg(equip.GetString("id")) is not { } row)
            return null;
        equip.prototype ??= row;
        return row;
    }

    public List<JsonTree> GetEquipListByHeroTypeInEquipList(int hero_type, List<JsonTree> list, bool with_item_cfg) =>
        Select(list, "hero_type", hero_type, with_item_cfg);

    public List<JsonTree> GetEquipListByPosInEquipList(int pos, List<JsonTree> list, bool with_item_cfg) =>
        Select(list, "pos", pos, with_item_cfg);

    public List<JsonTree> GetEquipListByHeroType(int hero_type, bool with_item_cfg) =>
        GetEquipListByHeroTypeInEquipList(hero_type, GetHeroEquipList(null, false), with_item_cfg);

    public List<JsonTree> GetEquipListByPos(int pos, bool with_item_cfg) =>
        GetEquipListByPosInEquipList(pos, GetHeroEquipList(null, false), with_item_cfg);

    public List<JsonTree> GetEquipListByHeroTypeAndeSolt(int hero_type, int pos, bool with_item_cfg) =>
        GetEquipListByPosInEquipList(pos, GetEquipListByHeroType(hero_type, false), with_item_cfg);

    /// <summary>What a hero could wear in a slot.</summary>
    public List<JsonTree> GetHeroPosCanOnEquipList(JsonTree? hero, int pos, bool with_item_cfg)
    {
        if (hero is not null)
            return GetEquipListByHeroTypeAndeSolt(hero.GetInt("hero_type"), pos, with_item_cfg);
        Log.Error("GetHeroPosCanOnEquipList hero is null");
        return [];
    }

    /// <summary>The combat properties of a piece at its level.</summary>
    public static JsonTree? GetEquipCp(JsonTree? equip) =>
        equip is null ? null : GetEquipCp(equip.GetString("id"), HeroController.GetHeroEquipLv(equip));

    /// <summary>A medal has no levels: its item's row says what it adds.</summary>
    public static JsonTree? GetEquipCp(string? id, int lv) =>
        (LevelsOf(id) is null ? ConfigManager.GetConfig("item", id) : LevelOf(id, lv))?.GetSubJsonTree("cp");

    public static int GetEquipStrength(JsonTree? equip) =>
        equip is null ? 0 : GetEquipStrength(equip.GetString("id"), HeroController.GetHeroEquipLv(equip));

    public static int GetEquipStrength(string? id, int lv) => LevelOf(id, lv)?.GetInt("strength") ?? 0;

    /// <summary>The experience that a piece gives when another one takes it in.</summary>
    public int GetEquipTotalExp(JsonTree equip)
    {
        var id = equip.GetString("id");
        if (GetItemCfg(id) is { } row && IsOfType(row, (int)enItemType.EQ_EXP))
            return row.GetInt("effect.eq_exp");
        return equip.GetInt("exp") + (LevelOf(id, HeroController.GetHeroEquipLv(equip))?.GetInt("exp_num") ?? 0);
    }

    /// <summary>The experience that it takes to bring a new piece to a level.</summary>
    public int GetCurLvNeedExp(string id, int lv) =>
        Enumerable.Range(1, Math.Max(0, lv)).Sum(level => LevelOf(id, level)?.GetInt("cost_exp") ?? 0);

    public List<Equip> EquipClassified(int start_temmId, Comparison<Equip>? comparer) =>
        EquipClassified(GetHeroEquipList(null, true), start_temmId, comparer);

    /// <summary>Stacks pieces of the same kind and experience.</summary>
    /// <param name="start_temmId">The number of the first stack.</param>
    public List<Equip> EquipClassified(List<JsonTree> equips, int start_temmId, Comparison<Equip>? comparer)
    {
        var stacks = new List<Equip>();
        foreach (var piece in equips)
        {
            var id = piece.GetString("id");
            var uid = piece.GetString("unid");
            var exp = GetEquipTotalExp(piece);
            if (stacks.Find(stack => stack.Id == id && stack.TotalExp == exp) is { } same)
            {
                same.Count++;
                same.Uids.Add(uid);
            }
            else
            {
                stacks.Add(new Equip(stacks.Count + start_temmId, id, [uid], exp, piece.GetInt("num"), piece));
            }
        }
        if (comparer is not null)
            stacks.Sort(comparer);
        return stacks;
    }

    private static JsonTree? LevelsOf(string? id) => ConfigManager.GetConfig("hero_eq", id);

    private static JsonTree? LevelOf(string? id, int lv) =>
        LevelsOf(id)?.GetSubJsonTree(lv.ToString(CultureInfo.InvariantCulture));

    private List<JsonTree> Select(List<JsonTree> list, string column, int value, bool with_item_cfg)
    {
        var fitting =
            list.FindAll(piece => LevelOf(piece.GetString("id"), 0) is { } row && row.GetInt(column) == value);
        if (with_item_cfg)
            fitting.ForEach(piece => SetEquipItemCfg(piece));
        return fitting;
    }
}
