namespace Movra.Game;

// Hero equipment. Each piece is stored as its own entry with its own experience; other items only have a count.
public partial class ZubItemController
{
    private const string EquipPath = "bagView.hero_equip_new";

    private static readonly int[] s_itemQualities = [1, 2, 3, 3, 4, 4, 5, 5, 6, 6];

    /// <summary>
    /// Converts a quality of hero equipment, from 1 to 10, into the item quality with the same colour.
    /// </summary>
    public static int EquipQualityToItemQuality(int quality) =>
        s_itemQualities[Math.Clamp(quality, 1, s_itemQualities.Length) - 1];

    /// <summary>
    /// Updates the hero equipment in the bag to match the given data. Existing pieces keep their objects, and no change
    /// event is raised.
    /// </summary>
    /// <param name="data">All pieces by their unique ids. With null, all pieces are removed and a change event is
    /// raised.</param>
    public void UpdateHeroEquip(JsonTree? data)
    {
        if (data is null)
        {
            Store.SetSubJsonTree(EquipPath, new JsonTree());
            return;
        }
        var stored = Store.GetSubJsonTree(EquipPath);
        if (stored is null)
            Store.SetSubJsonTree(EquipPath, stored = new JsonTree(), false);
        foreach (var uid in stored.GetKeys())
        {
            if (data.GetSubJsonTree(uid) is not { } piece || piece.GetInt("num") < 1)
                stored.Remove(uid);
            else if (stored.GetSubJsonTree(uid) is { } existing && !ReferenceEquals(existing, piece))
                existing.Merge(piece);
        }
        foreach (var (uid, value) in data)
            if (value is JsonTree piece && piece.GetInt("num") >= 1 && !stored.ContainsKey(uid))
                stored[uid] = piece;
    }

    public JsonTree? GetHeroEquip(string uid) => Store.GetSubJsonTree($"{EquipPath}.{uid}");

    /// <summary>Returns all pieces that have a row in the table "hero_eq".</summary>
    /// <param name="with_item_cfg">Whether each piece gets the table row of its item as prototype.</param>
    public List<JsonTree> GetHeroEquipList(Comparison<JsonTree>? comparer, bool with_item_cfg)
    {
        var pieces = new List<JsonTree>();
        foreach (var (uid, value) in Store.GetSubJsonTree(EquipPath) ?? JsonTree.Empty)
        {
            if (value is not JsonTree piece || FindLevelRows(piece.GetString("id")) is null)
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

    /// <summary>
    /// Returns the table row of a piece's item, and makes it the piece's prototype if the piece has none.
    /// </summary>
    public JsonTree? SetEquipItemCfg(JsonTree? equip)
    {
        if (equip is null || GetItemCfg(equip.GetString("id")) is not { } row)
            return null;
        equip.prototype ??= row;
        return row;
    }

    public List<JsonTree> GetEquipListByHeroTypeInEquipList(int hero_type, List<JsonTree> list, bool with_item_cfg) =>
        SelectByColumn(list, "hero_type", hero_type, with_item_cfg);

    public List<JsonTree> GetEquipListByPosInEquipList(int pos, List<JsonTree> list, bool with_item_cfg) =>
        SelectByColumn(list, "pos", pos, with_item_cfg);

    public List<JsonTree> GetEquipListByHeroType(int hero_type, bool with_item_cfg) =>
        GetEquipListByHeroTypeInEquipList(hero_type, GetHeroEquipList(null, false), with_item_cfg);

    public List<JsonTree> GetEquipListByPos(int pos, bool with_item_cfg) =>
        GetEquipListByPosInEquipList(pos, GetHeroEquipList(null, false), with_item_cfg);

    public List<JsonTree> GetEquipListByHeroTypeAndeSolt(int hero_type, int pos, bool with_item_cfg) =>
        GetEquipListByPosInEquipList(pos, GetEquipListByHeroType(hero_type, false), with_item_cfg);

    /// <summary>Returns the pieces that a hero can wear in a slot.</summary>
    public List<JsonTree> GetHeroPosCanOnEquipList(JsonTree? hero, int pos, bool with_item_cfg)
    {
        if (hero is not null)
            return GetEquipListByHeroTypeAndeSolt(hero.GetInt("hero_type"), pos, with_item_cfg);
        Log.Error("GetHeroPosCanOnEquipList hero is null");
        return [];
    }

    /// <summary>Returns the combat properties of a piece at its level.</summary>
    public static JsonTree? GetEquipCp(JsonTree? equip) =>
        equip is null ? null : GetEquipCp(equip.GetString("id"), HeroController.GetHeroEquipLv(equip));

    /// <summary>
    /// Returns the combat properties of a kind of equipment at a level. Medals have no levels, so their properties come
    /// from the table "item".
    /// </summary>
    public static JsonTree? GetEquipCp(string? id, int lv) =>
        (FindLevelRows(id) is null ? ConfigManager.GetConfig("item", id) : FindLevelRow(id, lv))?.GetSubJsonTree("cp");

    public static int GetEquipStrength(JsonTree? equip) =>
        equip is null ? 0 : GetEquipStrength(equip.GetString("id"), HeroController.GetHeroEquipLv(equip));

    public static int GetEquipStrength(string? id, int lv) => FindLevelRow(id, lv)?.GetInt("strength") ?? 0;

    /// <summary>Returns the experience that a piece gives when it is used up to strengthen another piece.</summary>
    public int GetEquipTotalExp(JsonTree equip)
    {
        var id = equip.GetString("id");
        if (GetItemCfg(id) is { } row && IsOfType(row, (int)enItemType.EQ_EXP))
            return row.GetInt("effect.eq_exp");
        return equip.GetInt("exp") + (FindLevelRow(id, HeroController.GetHeroEquipLv(equip))?.GetInt("exp_num") ?? 0);
    }

    /// <summary>Returns the experience that a new piece needs to reach a level.</summary>
    public int GetCurLvNeedExp(string id, int lv) =>
        Enumerable.Range(1, Math.Max(0, lv)).Sum(level => FindLevelRow(id, level)?.GetInt("cost_exp") ?? 0);

    public List<Equip> EquipClassified(int start_temmId, Comparison<Equip>? comparer) =>
        EquipClassified(GetHeroEquipList(null, true), start_temmId, comparer);

    /// <summary>Groups pieces of the same kind and experience into stacks.</summary>
    /// <param name="start_temmId">The <see cref="Equip.TempId"/> of the first stack. The following stacks are numbered
    /// consecutively.</param>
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

    private static JsonTree? FindLevelRows(string? id) => ConfigManager.GetConfig("hero_eq", id);

    private static JsonTree? FindLevelRow(string? id, int lv) =>
        FindLevelRows(id)?.GetSubJsonTree(lv.ToString(CultureInfo.InvariantCulture));

    private List<JsonTree> SelectByColumn(List<JsonTree> list, string column, int value, bool with_item_cfg)
    {
        var matches =
            list.FindAll(piece => FindLevelRow(piece.GetString("id"), 0) is { } row && row.GetInt(column) == value);
        if (with_item_cfg)
            matches.ForEach(piece => SetEquipItemCfg(piece));
        return matches;
    }
}
