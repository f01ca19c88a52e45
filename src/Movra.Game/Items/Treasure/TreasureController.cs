namespace Movra.Game;

/// <summary>
/// Manages the lord's crystals. The lord can socket one crystal of each kind. Four crystals of the same level can be
/// combined into one of the next level.
/// </summary>
public class TreasureController : XActorBehaviour
{
    public const int CrystalsPerLevel = 4;

    private const string CrystalsPath = "crystal";
    private const int DefaultMaxLevel = 9;

    private static readonly string[] s_prefixes = ["CSL1", "CSL2", "CSL3"];

    private PropController Store => Object.GetPropController();

    /// <summary>The item ids of the socketed crystals, by kind. An empty string stands for an empty slot.</summary>
    public List<string> Crystals =>
        Store.GetStringList(CrystalsPath) is { Count: >= 3 } socketed ? socketed : ["", "", ""];

    /// <summary>Requests the socketed crystals and stores them.</summary>
    public void CrystalView(UIEventCallback? cb) => Request("GemAction.crystalView", new JsonTree(), cb);

    /// <summary>Sockets a crystal.</summary>
    public void CrystalSet(string id, UIEventCallback? cb) =>
        Request("GemAction.crystalSet", JsonTree.Create("op", 1, "id", id), cb);

    /// <summary>Removes a crystal from its socket.</summary>
    public void CrystalUnSet(string id, UIEventCallback? cb) =>
        Request("GemAction.crystalSet", JsonTree.Create("op", 2, "id", id), cb);

    /// <param name="num">How many crystals to use up.</param>
    /// <param name="id">The item id of the crystals.</param>
    public void CrystalCompose(int num, string id, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(
            "GemAction.crystalCompose", JsonTree.Create("num", num, "bef", id), (_, _, _, reply) => cb?.Invoke(reply));

    public void UpdateCrystalData(object? crystal) =>
        Store.UpdatePropertySet(new JsonTree { [CrystalsPath] = crystal ?? new JsonArray(["", "", ""]) });

    /// <summary>Returns the castle level that unlocks a slot.</summary>
    public static int GetUnLockLv(int slot) =>
        ConfigManager.GetConfig("crystal_unlock")?.GetInt(ToInvariantString(slot)) ?? 0;

    /// <summary>Returns the maximum level of a kind of crystal.</summary>
    public static int GetCrystalMaxLv(JsonTree crystalTable, int kind) =>
        kind < 0 || kind >= s_prefixes.Length ? DefaultMaxLevel
        : crystalTable.GetKeys().Where(id => id.StartsWith(s_prefixes[kind], StringComparison.Ordinal)).Select(GetLevel)
            .DefaultIfEmpty(0).Max();

    /// <summary>Returns the crystals of a kind that are in the bag.</summary>
    public List<JsonTree> GetOwnedCrystals(int kind)
    {
        var itemController = Object.GetItemController();
        return kind switch { 0 => itemController.GetJusticeCyrstalList(), 1 => itemController.GetBraveCyrstalList(),
            _ => itemController.GetVeneryCystalList() };
    }

    /// <summary>
    /// Returns whether there are enough crystals of one kind and level to combine them into one of the next level.
    /// </summary>
    public static bool CanCompose(JsonTree crystal, int maxLv) =>
        crystal.GetInt("count") >= CrystalsPerLevel && GetLevel(crystal.GetString("id")) < maxLv;

    /// <summary>Compares crystals so that the weakest comes first. A missing crystal comes before all others.</summary>
    public static int CompareCyrstal(JsonTree? a, JsonTree? b) =>
        (a?.GetInt("sort") ?? int.MinValue).CompareTo(b?.GetInt("sort") ?? int.MinValue);

    /// <summary>
    /// Updates the badges: one for each slot for which the bag has a better crystal, and one for crystals that can be
    /// combined.
    /// </summary>
    public void CheckCrystalRedPotint()
    {
        var socketed = Crystals;
        var castleLevel = Object.GetZubCityController().castleLevel;
        var table = ConfigManager.GetConfig("kelda_crystal") ?? JsonTree.Empty;
        var redPoints = Object.GetGuideController();
        var canCompound = false;
        for (var slot = 0; slot < s_prefixes.Length; slot++)
        {
            var owned = castleLevel < GetUnLockLv(slot) ? [] : GetOwnedCrystals(slot);
            var maxLv = GetCrystalMaxLv(table, slot);
            var current = ConfigManager.GetConfig("item", socketed[slot]);
            canCompound |= owned.Exists(crystal => CanCompose(crystal, maxLv));
            redPoints.SetHandleState($"crystal.{slot}",
                owned.Exists(crystal => socketed[slot].Length == 0 || CompareCyrstal(current, crystal) < 0));
        }
        redPoints.SetHandleState("crystal.canCompound", canCompound);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var path in (ReadOnlySpan<string>)[CrystalsPath, "bagView.item_list", "maincity.building_list"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, "crystals", this, _ => CheckCrystalRedPotint());
        CrystalView(null);
    }

    /// <summary>Returns the level of a crystal, which is the number at the end of its id.</summary>
    public static int GetLevel(string id) =>
        int.TryParse(id.AsSpan(id.IndexOf('_', StringComparison.Ordinal) + 1), CultureInfo.InvariantCulture,
            out var level) ? level : 0;

    private static string ToInvariantString(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void Request(string method, JsonTree form, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(method, form, (_, _, _, reply) =>
        {
            // Ignores the reply if the player has signed out meanwhile.
            if (this == null)
                return;
            UpdateCrystalData(reply.GetObject("crystal"));
            cb?.Invoke(reply);
        });
}
