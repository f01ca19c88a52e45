/*
 * Opens the army screen for the different kinds of march, packing the caller's values into a
 * JsonTree of names and values. Most methods go through ShowIfMarchFree, which requires a free
 * march, and then ShowUI, which checks the target and requests the presets if they are missing.
 * ShowAutoCollectSet opens the screen directly, without these steps. The class reads the values
 * back from Args by name, for example "hero_list" or "isPublisher", so a name has to be changed in
 * both places.
 */
using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// Methods that open the screen. Their callbacks receive the chosen heroes and soldiers.
public partial class UISelectArmyToMarch
{
    public const string Screen = "SelectArmyToMarchUI";

    /// <summary>
    /// Creates a selection of heroes for <see cref="UpdateSelectToPlayHero"/>. Leaves out heroes that the player
    /// doesn't have.
    /// </summary>
    public static JsonTree CreateHeroSelection(int profileId, IEnumerable<string> heroes)
    {
        // The levels end up under "hero.hero", the path that UpdateSelectToPlayHero reads. A hero
        // "7" at level 30 in preset 2 gives profileId 2 and hero.hero.7 = 30.
        var levels = new JsonTree();
        foreach (var hero in heroes.Select(Heroes.GetHeroByID).OfType<JsonTree>())
            levels[hero.GetString("id")] = hero.GetInt("lv");
        return JsonTree.Create("profileId", profileId, "hero", JsonTree.Create("hero", levels));
    }

    public static void Show(MARCH_TP tp, JsonTree pos, UIEventCallback cb, JsonTree? selectHeros = null,
        JsonTree? PresetData = null) =>
            ShowIfMarchFree(tp, pos, cb, "selectHeros", selectHeros, "PresetData", PresetData);

    public static void ShowGoRally(int maxRallySoldierCount, int remainRallySoldierCount, JsonTree pos,
        UIEventCallback cb) =>
            ShowUnionBuild((int)MARCH_TP_MASS_JOIN, maxRallySoldierCount, remainRallySoldierCount, pos, cb,
                FlagState.FLAG_STATE_NULL);

    public static void ShowCollection(JsonTree pos, int resMax, string res, UIEventCallback cb, string u_b_id) =>
        ShowIfMarchFree(MARCH_TP_COLLECT, pos, cb, "resMax", resMax, "res", res, "m_union_building_id", u_b_id);

    public static void ShowSupport(JsonTree pos, int remainSupportSoldierCount, UIEventCallback cb) =>
        ShowIfMarchFree(MARCH_TP_HELP, pos, cb, "canAddCount", remainSupportSoldierCount);

    public static void ShowGarrison(JsonTree pos, UIEventCallback cb) => ShowIfMarchFree(MARCH_TP_GARRISON, pos, cb);

    public static void ShowUnionBuild(
        int tp, int maxRallySoldierCount, int remainRallySoldierCount, JsonTree pos, UIEventCallback cb,
        FlagState flagState)
    {
        // With no room for even one more soldier, the screen isn't opened. ShowGoRally relies on
        // this check too.
        if (Check(remainRallySoldierCount >= 1, "impossible_rally_fulls"))
            ShowIfMarchFree((MARCH_TP)tp, pos, cb, "allWeight", maxRallySoldierCount,
                "canAddCount", remainRallySoldierCount, "flagState", (int)flagState);
    }

    public static void ShowUnionBuildSupplyTroops(
        int tp, int maxRallySoldierCount, int build_remian_limit, int alreadyArriveNums, int alreadyArriveNumsMine,
        bool isPublisher, int lordArrive, List<JsonTree> hero_list, JsonTree pos, UIEventCallback cb) =>
        ShowUnionBuildSupplyWonderTroops(
            tp, maxRallySoldierCount, build_remian_limit, alreadyArriveNums, alreadyArriveNumsMine, isPublisher,
            lordArrive, hero_list, pos, cb, 0);

    public static void ShowUnionBuildSupplyWonderTroops(
        int tp, int maxRallySoldierCount, int build_remian_limit, int alreadyArriveNums, int alreadyArriveNumsMine,
        bool isPublisher, int lordArrive, List<JsonTree> hero_list, JsonTree pos, UIEventCallback cb, int wonderId)
    {
        // The publisher at a wonder (wonderId above 0) may open the screen even when no room is
        // left. The limit can then be below 1, so it is passed on as at least 0: -3 becomes 0.
        if (Check(wonderId > 0 && isPublisher || build_remian_limit >= 1, "impossible_rally_fulls"))
            ShowIfMarchFree(
                (MARCH_TP)tp, pos, cb, "isSupplyMarch", true, "allWeight", maxRallySoldierCount, "build_remian_limit",
                Math.Max(0, build_remian_limit),
                "alreadyArriveNums", alreadyArriveNums, "alreadyArriveNumsMine", alreadyArriveNumsMine, "isPublisher",
                isPublisher, "lordArrive", lordArrive, "hero_list", hero_list, "wonderId", wonderId);
    }

    /// <summary>
    /// Has no target position and needs no free march. The heroes are marked as ManualSelection, so
    /// they don't count as a preset; a null heroInfo selects none.
    /// </summary>
    public static void ShowAutoCollectSet(int index, JsonTree? heroInfo, JsonTree? soldier, UIEventCallback cb) => Open(
        Screen, "tp", (int)MARCH_TYPE_AUTO_COLLECT, "cb", cb, "index", index, "selectSoldier", soldier,
        "selectHeros", CreateHeroSelection(ManualSelection, heroInfo?.Keys ?? []));

    public static void ShowUI(JsonTree msg, bool needCanMarch)
    {
        var pos = msg.GetSubJsonTree("pos") ?? JsonTree.Empty;
        if (needCanMarch && !World.CheckCanMarch(pos.GetInt("x"), pos.GetInt("y"), (MARCH_TP)msg.GetInt("tp")))
            return;
        // Presets supplied by the caller are used as they are, and the screen opens at once.
        if (msg.GetSubJsonTree("PresetData") != null)
        {
            UIMgr.instance.ShowUI(Screen, msg);
            return;
        }
        // Otherwise the screen opens only when the presets have arrived. They are written into msg
        // itself, so the caller's tree changes.
        Heroes.ReqHeroMarchList(pos, presets =>
        {
            msg["PresetData"] = presets;
            UIMgr.instance.ShowUI(Screen, msg);
        });
    }

    private static void ShowIfMarchFree(MARCH_TP tp, JsonTree pos, UIEventCallback cb,
        params ReadOnlySpan<object?> extraArguments)
    {
        // The extra arguments are alternating names and values and are appended in that order, so
        // they have to come in pairs.
        if (CheckFreeMarch())
            ShowUI(JsonTree.Create(["tp", (int)tp, "pos", pos, "cb", cb, .. extraArguments]), true);
    }
}
