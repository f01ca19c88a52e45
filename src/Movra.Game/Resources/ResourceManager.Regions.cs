namespace Movra.Game;

// The regions of the game. Each region has its own servers.
public partial class ResourceManager
{
    /// <summary>Returns the regions that can be chosen on this device.</summary>
    public static List<JsonTree> GetRegionServerList()
    {
        var regions = GetRegions(serverConfig.GetObject("regions"));
        if (PlayerPrefsManager.GetInt("test_device") >= 1
            || serverConfig.GetStringList("test_devices").Contains(DeviceInfo.Current.UniqueId))
            return regions;
        var language = LocalizationMgr.instance.GetSystemCurrentLanguage();
        regions.RemoveAll(region => region.GetBool("test_region")
            || (region.GetStringList("filter.lang") is { Count: > 0 } languages && !languages.Contains(language)));
        return regions;
    }

    /// <summary>Returns the region for tests; an empty tree if there is none.</summary>
    public static JsonTree GetTestServer() =>
        GetRegions(serverConfig.GetObject("regions")).FindLast(static region => region.GetBool("test_region"))
            ?? JsonTree.Empty;

    /// <summary>
    /// Switches to the test region. The routine's result is "ok" or the reason why the login service failed to start.
    /// Without a test region, the routine has no result.
    /// </summary>
    public static IEnumerator GoToTestServer()
    {
        var region = GetTestServer();
        if (region.IsEmpty)
            yield break;
        m_state = STATE.IDLE;
        SetCurrentServerConfig(region);
        var choice = instance.StartRoutine(ChooseLoginPlatform());
        yield return choice;
        UserPlatformMgr.instance.ForceInit();
        var login = instance.StartStepRoutine<string>(UserPlatformMgr.instance.Init());
        yield return login.routineHandle;
        m_curStartStage = null;
        m_state = STATE.STARTED;
        yield return GetStageResult(login);
    }

    /// <summary>Selects the only region, or lets the player choose one.</summary>
    private static IEnumerator SelectRegion()
    {
        var regions = GetRegionServerList();
        if (regions.Count == 0)
            yield break;
        if (regions.Count == 1)
        {
            SetCurrentServerConfig(regions[0]);
            yield break;
        }
        var chosen = false;
        UIRegionSelect.Show(regions, _ => chosen = true);
        while (!chosen)
            yield return null;
        if (UIRegionSelect.selected is { } region)
            SetCurrentServerConfig(region);
    }

    private static IEnumerator ChooseLoginPlatform()
    {
        if (serverConfig.GetObjectList("login_platform_list").Count == 0)
            yield break;
        var choice = instance.StartStepRoutine<string>(UIMgr.instance.ShowLoginPlatformAsync());
        yield return choice.routineHandle;
        if (choice.Value is { Length: > 0 } platform)
            serverConfig.SetString("login_platform", platform);
    }
}
