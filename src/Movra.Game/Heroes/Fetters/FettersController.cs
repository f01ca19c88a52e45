namespace Movra.Game;

/// <summary>
/// Manages the bonds between heroes. The player can open a level of a bond once all its heroes have the required
/// quality and stars, or a higher quality. The level then stays open.
/// </summary>
public class FettersController : XActorBehaviour
{
    public const string RED_POINT_PATH = "hero.fetters";
    public const string RED_POINT_PATH_FM = RED_POINT_PATH + ".{0}";

    /// <summary>The states of a bond's level: requirements not met, ready to be opened, opened.</summary>
    public const int Unmet = 0, Ready = 1, Open = 2;

    private const string Feature = "FETTERS";

    private static JsonTree Conditions => ConfigManager.GetConfig("fetters_condition") ?? JsonTree.Empty;

    private PropController Store => Object.GetPropController();

    public static bool CheckFunctionUnlock() => CheckFunctionUnlock(out _);

    /// <param name="tip">Receives a text that says how the feature is unlocked; null if it is unlocked.</param>
    public static bool CheckFunctionUnlock(out string? tip)
    {
        var features = GlobalManager.main_actor!.GetFeatureController();
        tip = features.CheckFeatureIsUnlock(Feature) ? null : features.GetUnlockTip(Feature);
        return tip is null;
    }

    /// <summary>Returns the first level of every bond.</summary>
    public static List<FettersConfig> GetAllFettersConfig() =>
        Conditions.GetKeys().ConvertAll(static id => new FettersConfig(id, 1));

    public static List<FettersConfig> GetFettersLvList(string id) =>
        (Conditions.GetSubJsonTree(id) ?? JsonTree.Empty).GetKeys()
            .ConvertAll(level => new FettersConfig(id, int.Parse(level, CultureInfo.InvariantCulture)));

    public bool CheckFettersOpenState(string id, int lv) => Store.GetInt(PathOf(id, lv)) == 1;

    /// <param name="unlock_count">Receives the number of heroes that meet the requirements, out of <paramref
    /// name="count"/>.</param>
    /// <param name="only_check">Whether both counts are returned as 0 if the level is already open.</param>
    public int CheckFettersState(JsonTree row, string id, int lv, out int unlock_count, out int count, bool only_check)
    {
        var heroes = FettersConfig.GetHeroIds(row);
        if (CheckFettersOpenState(id, lv))
        {
            unlock_count = count = only_check ? 0 : heroes.Count;
            return Open;
        }
        var required = (FettersConfig.GetHeroQuality(row), FettersConfig.GetHeroStar(row));
        count = heroes.Count;
        unlock_count = heroes.Select(Object.GetHeroController().GetHeroServerDataByID)
            .Count(hero => hero is not null && (hero.GetInt("quality"), hero.GetInt("star")).CompareTo(required) >= 0);
        return unlock_count == count ? Ready : Unmet;
    }

    public int CheckFettersState(FettersConfig config, out int unlock_count, out int count, bool only_check) =>
        CheckFettersState(config.m_confitionCfg, config.m_id, config.m_lv, out unlock_count, out count, only_check);

    public int CheckFettersState(FettersConfig config) => CheckFettersState(config, out _, out _, true);

    public void FettersActionOpen(string fettersID, int level, UIEventCallback? cb, bool show_message) =>
        GlobalManager.requestMgr.Request("FettersAction.open", JsonTree.Create("fettersID", fettersID, "level", level),
            (_, _, _, reply) =>
            {
                Store.SetInt(PathOf(fettersID, level), 1);
                if (show_message)
                    UIMgr.instance.ShowMessage("word_activateSu");
                cb?.Invoke(reply);
            });

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var path in (ReadOnlySpan<string>)["fettersView", "heroView.had", "maincity.building_list"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, "FetterCheckRed", this, _ => CheckRed());
        NextFrame(_ => CheckRed());
    }

    private static string PathOf(string id, int lv) => $"fettersView.fettersInfo.{id}.{lv}";

    /// <summary>Updates the badges of all bonds.</summary>
    private void CheckRed()
    {
        if (!CheckFunctionUnlock())
            return;
        foreach (var id in Conditions.GetKeys())
        {
            Object.GetGuideController().SetHandleState(
                $"{RED_POINT_PATH}.{id}", GetFettersLvList(id).Exists(level => CheckFettersState(level) == Ready));
        }
    }
}
