namespace Movra.Game;

/// <summary>
/// Combines gems and puts them into the lord's equipment. A gem's id contains its type and level: "GEM2_3" has type 2
/// and level 3. Four equal gems make one of the next level.
/// </summary>
public class GemController : LordControllerBase
{
    public const int GEM_MAX_LV = 9;
    public const int GemsPerLevel = CombineRule.ItemsPerLevel;

    /// <summary>The actions of <see cref="GemSet"/>: put a gem into a slot, or take it out.</summary>
    public const string PutIn = "1", TakeOut = "2";

    private readonly HashSet<string> _freeSlotRedPointKeys = [];

    private EquipController Equipment => Object.Need<EquipController>();

    public static string GetNextLvId(string id) => $"{id.Split('_')[0]}_{GetLvById(id) + 1}";

    public static int GetLvById(string id) =>
        int.TryParse(id.AsSpan(id.IndexOf('_') + 1), CultureInfo.InvariantCulture, out var lv) ? lv : 0;

    public static JsonTree GetGemEffect(JsonTree? gemCfg) => EffectRows.Sum(gemCfg);

    public static JsonTree GetGemEffect(string id) => GetGemEffect(ConfigManager.Row("kelda_gem", id));

    /// <summary>
    /// Returns how many gems are needed to make one gem that is <paramref name="levels"/> levels higher.
    /// </summary>
    public static int GetComposeCost(int levels) => CombineRule.ItemsNeeded(levels);

    /// <summary>Returns the ids of the owned gems, highest level first.</summary>
    /// <param name="target">The troop class that the gems must be for; 0 for any.</param>
    public List<string> GetOwnedGems(int target = 0) =>
    [
        .. Items.GetBagItemsByType((int)enItemType.GEM).Select(static row => row.GetString("id"))
            .Where(id => target == 0 || ConfigManager.Row("kelda_gem", id).GetInt("1.target_f") == target)
            .OrderByDescending(GetLvById),
    ];

    public bool CanCompose(string id) =>
        Items.GetItemCount(id) >= GemsPerLevel && GetLvById(id) is >= 1 and < GEM_MAX_LV;

    /// <summary>
    /// Returns the ids of the higher gems that can be made from the owned gems of one id, highest level first.
    /// </summary>
    public List<string> GetCurGemCanCompliseHighGem(string cur_gem_id)
    {
        if (ConfigManager.Row("kelda_gem", cur_gem_id).GetSubJsonTree("1") is not { } gem)
        {
            Log.Error("error GetCurGemCanCompliseHighGem " + cur_gem_id);
            return [];
        }
        var level = gem.GetInt("lv");
        return [.. Enumerable.Range(level + 1, GEM_MAX_LV - level).Reverse()
            .Where(higher => Items.GetItemCount(cur_gem_id) >= GetComposeCost(higher - level))
            .Select(higher => $"GEM{gem.GetInt("type")}_{higher}")];
    }

    /// <summary>Returns the first unlocked slot without a gem, or 0 if there is none.</summary>
    public int AutoSeleceGemSetPostion(string equip_idu) =>
        Equipment.GetEquipByIdu(equip_idu) is var piece && !piece.IsEmpty()
            ? FindFreeSlot(piece.GemData, piece.Quality)
            : 0;

    /// <summary>Whether a piece has an unlocked slot without a gem, and the player a gem to fill it.</summary>
    public static bool CheckEquipInlayRed(bool haveGem, JsonTree equip) =>
        haveGem
            && FindFreeSlot(LordEquipData.GetGemData(equip),
                ConfigManager.Row("item", equip.GetString("id")).GetInt("quality")) > 0;

    /// <param name="position">The gem slot. A gem to put in goes into the first free slot if this is empty.</param>
    public void GemSet(string type, string? position, string gem, string equip_idu, UIEventCallback? cb,
        bool show_message)
    {
        var slot = type == PutIn && string.IsNullOrEmpty(position)
            ? $"{AutoSeleceGemSetPostion(equip_idu)}"
            : position ?? "";
        if (slot == "0")
        {
            ShowMessage("word_slotFull", show_message);
            return;
        }
        Request("GemAction.gemSet",
            JsonTree.Create("type", type, "position", slot, "gem", gem, "equip_idu", equip_idu), reply =>
            {
                if (type == PutIn)
                {
                    GemInsetData(slot, gem, equip_idu);
                    Items.RemoveItemData(gem, 1);
                }
                else
                {
                    GemTakeOffData(slot, equip_idu);
                    Items.AddItemData(gem, 1);
                }
                ShowMessage(type == PutIn ? "GEM_tips2" : "GEM_tips3", show_message);
                cb?.Invoke(reply);
            });
    }

    /// <param name="gems">The ids of the gems in the piece, which return to the bag.</param>
    public void EquipRemoveAllGem(string type, string equip_idu, List<string> gems, UIEventCallback? cb) =>
        Request("GemAction.gemSet", JsonTree.Create("type", type, "gem", "", "equip_idu", equip_idu), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { [GemPath(equip_idu)] = new JsonTree() });
            foreach (var gem in gems)
                Items.AddItemData(gem, 1);
            cb?.Invoke(reply);
        });

    /// <summary>Combines <paramref name="num"/> gems into gems of the next level.</summary>
    public void GemCompose(int num, string gemId, UIEventCallback? cb, bool show_message)
    {
        if (Items.GetItemCount(gemId) < Math.Max(GemsPerLevel, num))
        {
            ShowMessage(Shortage.GetNotEnoughMessage(gemId), show_message);
            return;
        }
        Request("GemAction.gemCompose", JsonTree.Create("gemBefNum", num, "gemBef", gemId), reply =>
        {
            Items.RemoveItemData(gemId, num);
            Items.AddItemData(reply.SubTree("gemAft"), show_message);
            cb?.Invoke(reply);
        });
    }

    /// <summary>
    /// Combines gems into <paramref name="gemAftNum"/> gems of level <paramref name="gemAftLv"/>. The caller has to add
    /// the new gems to the bag; they are in the reply's "gemAft".
    /// </summary>
    public void GemCompose(string gemBef, int gemAftLv, int gemAftNum, int gemPreLv, UIEventCallback? cb) =>
        Request("GemAction.gemCompose",
            JsonTree.Create("gemBef", gemBef, "gemAftLv", gemAftLv, "gemAftNum", gemAftNum), reply =>
            {
                Items.RemoveItemData(gemBef, gemAftNum * GetComposeCost(gemAftLv - gemPreLv));
                cb?.Invoke(reply);
            });

    /// <param name="item">The amounts to buy, by item id.</param>
    public void BuyGemBox(JsonTree item, UIEventCallback? cb) =>
        Request("ShopAction.buy", JsonTree.Create("item", item), cb);

    public void GetGemForging(UIEventCallback? cb) => Request("BuildingAction.forgingView", null, cb);

    public void GemInsetData(string position, string gemID, string equipIdu) =>
        Store.UpdatePropertySet(new JsonTree { [$"{GemPath(equipIdu)}.{position}"] = gemID });

    public void GemTakeOffData(string position, string equipIdu) =>
        Store.UpdatePropertySet(new JsonTree { [$"{GemPath(equipIdu)}.{position}"] = null });

    /// <summary>Updates the badges for gems to combine and for free gem slots in worn equipment.</summary>
    public void CheckLordGemRed(XEvent? e = null)
    {
        if (!City.CheckBuilding(EnumBuildName.Blacksmith))
            return;
        var owned =
            Features.CheckFeatureIsUnlock("GEM")
                ? ConfigManager.Table("kelda_gem").GetKeys().FindAll(id => Items.GetItemCount(id) > 0)
                : [];
        RedPoints.SetHandleState("lord.gem.synthetic", RedPoints.GetGemRedOpenState() && owned.Any(CanCompose));
        UpdateRedPoints(_freeSlotRedPointKeys, Equipment.m_lord_equip_on.SubTrees()
            .Where(piece => CheckEquipInlayRed(owned.Count > 0, piece.Row))
            .Select(static piece => "lord.gem.inlay." + piece.Row.GetString("eq_idu")));
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var path in (ReadOnlySpan<string>)[BagPath, "lord.equip_on"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckLordGemRed), this, CheckLordGemRed);
        RedPoints.SetEventListener("RedPointOpenState.OpenGemRedState", this, CheckLordGemRed);
    }

    private static int FindFreeSlot(JsonTree gems, int quality) => Enumerable.Range(1, LordEquipData.GemSlotCount)
        .FirstOrDefault(slot =>
            gems.GetString($"{slot}").Length == 0 && EquipController.CheckEquipGemIsUnlock(slot, quality));

    private string GemPath(string idu) =>
        Equipment.GetEquipOnPosition(idu) is not EquipController.InBag and var site
            ? $"lord.equip_on.{site}.gem"
            : $"lord.equip_bag.{idu}.gem";
}
