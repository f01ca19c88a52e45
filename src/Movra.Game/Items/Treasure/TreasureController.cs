namespace Movra.Game;

/// <summary>The lord's crystals: one of each kind can be set, four of a level make one of the next.</summary>
public class TreasureController : XActorBehaviour
{
    public const int ComposeCount = 4;

    private const string SetPath = "crystal";
    private const int OtherMaxLv = 9;

    private static readonly string[] s_prefixes = ["CSL1", "CSL2", "CSL3"];

    private PropController Store => Object.GetPropController();

    /// <summary>The crystals that are set, by kind; empty texts for none.</summary>
    public List<string> Crystals => Store.GetStringList(SetPath) is { Count: >= 3 } set ? set : ["", "", ""];

    public void CrystalView(UIEventCallback? cb) => Request("GemAction.crystalView", new JsonTree(), cb);

    public void CrystalSet(string id, UIEventCallback? cb) =>
        Request("GemAction.crystalSet", JsonTree.Create("op", 1, "id", id), cb);

    public void CrystalUnSet(string id, UIEventCallback? cb) =>
        Request("GemAction.crystalSet", JsonTree.Create("op", 2, "id", id), cb);

    /// <param name="num">How many are used up.</param>
    /// <param name="id">The crystal that they are.</param>
    public void CrystalCompose(int num, string id, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(
            "GemAction.crystalCompose", JsonTree.Create("num", num, "bef", id), (_, _, _, reply) => cb?.Invoke(reply));

    public void UpdateCrystalData(object? crystal) =>
        Store.UpdatePropertySet(new JsonTree { [SetPath] = crystal ?? new JsonArray(["", "", ""]) });

    /// <summary>The castle level that opens a slot.</summary>
    public static int GetUnLockLv(int solt) => ConfigManager.GetConfig("crystal_unlock")?.GetInt(Text(solt)) ?? 0;

    /// <summary>The highest level of a kind of crystal.</summary>
    public static int GetCrystalMaxLv(JsonTree table, int i) => i < 0 || i >= s_prefixes.Length ? OtherMaxLv
        : table.GetKeys().Where(id => id.StartsWith(s_prefixes[i], StringComparison.Ordinal)).Select(LevelOf)
            .DefaultIfEmpty(0).Max();

    /// <summary>The crystals of a kind that are in the bag.</summary>
    public List<JsonTree> InBag(int kind)
    {
        var rules = Object.GetItemController();
        return kind switch { 0 => rules.GetJusticeCyrstalList(), 1 => rules.GetBraveCyrstalList(),
            _ => rules.GetVeneryCystalList() };
    }

    /// <summary>Whether there are enough of a crystal for one of the next level.</summary>
    public static bool CanCompose(JsonTree crystal, int maxLv) =>
        crystal.GetInt("count") >= ComposeCount && LevelOf(crystal.GetString("id")) < maxLv;

    /// <summary>Orders crystals from the weakest to the best; a missing one comes first.</summary>
    public static int CompareCyrstal(JsonTree? a, JsonTree? b) =>
        (a?.GetInt("sort") ?? int.MinValue).CompareTo(b?.GetInt("sort") ?? int.MinValue);

    /// <summary>Marks the slots that could hold something better, and what can be composed.</summary>
    public void CheckCrystalRedPotint()
    {
        var set = Crystals;
        var castle = Object.GetZubCityController().castleLevel;
        var table = ConfigManager.GetConfig("kelda_crystal") ?? JsonTree.Empty;
        var marks = Object.GetGuideController();
        var canCompound = false;
        for (var slot = 0; slot < s_prefixes.Length; slot++)
        {
            var owned = castle < GetUnLockLv(slot) ? [] : InBag(slot);
            var maxLv = GetCrystalMaxLv(table, slot);
            var current = ConfigManager.GetConfig("item", set[slot]);
            canCompound |= owned.Exists(crystal => CanCompose(crystal, maxLv));
            marks.SetHandleState($"crystal.{slot}",
                owned.Exists(crystal => set[slot].Length == 0 || CompareCyrstal(current, crystal) < 0));
        }
        marks.SetHandleState("crystal.canCompound", canCompound);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var path in (ReadOnlySpan<string>)[SetPath, "bagView.item_list"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, "crystals", this, _ => CheckCrystalRedPotint());
        CrystalView(null);
    }

    /// <summary>The level of a crystal, with which its id ends.</summary>
    public static int LevelOf(string id) =>
        int.TryParse(id.AsSpan(id.IndexOf('_', StringComparison.Ordinal) + 1), CultureInfo.InvariantCulture,
            out var level) ? level : 0;

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void Request(string method, JsonTree form, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(method, form, (_, _, _, reply) =>
        {
            // The player may have signed out meanwhile.
            if (this == null)
                return;
            UpdateCrystalData(reply.GetObject("crystal"));
            cb?.Invoke(reply);
        });
}
