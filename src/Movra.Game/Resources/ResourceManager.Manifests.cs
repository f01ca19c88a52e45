namespace Movra.Game;

// The downloads between the start of the program and the login. The result of most routines is "ok" or the reason for
// the failure.
public partial class ResourceManager
{
    /// <summary>
    /// Loads the texts of a language. The routine has no result if the texts came with the program or the server has
    /// none.
    /// </summary>
    public static IEnumerator DownloadLocalizationAssetBundle(string language)
    {
        if (IsBuiltIn(language) || AssetBundleManager.instance.LoadAssetBundleAsync(language) is not { } load)
            yield break;
        m_curStartStage = load;
        if (!load.isLoadOver)
            yield return load;
        yield return load.error;
    }

    /// <summary>
    /// Returns the bundles that are needed before the login: the texts of the player's language, unless they came with
    /// the program.
    /// </summary>
    internal static List<string> GetPreUpdateList() =>
        IsBuiltIn(LocalizationMgr.language) ? [] : [LocalizationMgr.language];

    /// <summary>
    /// Waits until the phone has checked whether the app's separate file with large content exists. Logs an error if it
    /// is missing.
    /// </summary>
    private static IEnumerator CheckObbDownload()
    {
        const string checker = "com.qvt.obbdownloader.ObbDownloaderInterface";
        var services = DeviceInfo.Current.Services;
        services.Call(checker, "CheckObbDownload");
        while (services.CallWithResult(checker, "Result") is not (null or "0"))
            yield return null;
        if (services.CallWithResult(checker, "DoesObbFileExist") == "false")
            GlobalManager.LogException(new FileNotFoundException("ObbFileDoesNotExist"));
        yield return null;
    }

    /// <summary>
    /// Downloads both manifests, which list the bundles, from the first download server that has them.
    /// </summary>
    private static IEnumerator DownloadUpdateConfig(bool retry)
    {
        var mirrors = GetUrls("down_url");
        for (var i = 0; ; i++)
        {
            if (mirrors.Count > 1)
            {
                serverConfig.SetString("down_url", mirrors[i]);
                RefreshServerUrl();
                Log.Info("try downurl :" + mirrors[i]);
            }
            var updateManifest = DownloadFile(GetUpdateConfigUrl());
            m_curStartStage = updateManifest;
            yield return updateManifest;
            var lastDownload = updateManifest;
            if (TryApplyManifest(updateManifest, "download file error: "))
            {
                lastDownload = DownloadFile(GetManifestUrl("bundle", XUtil.GetUnixTimeStamp()));
                yield return lastDownload;
                if (TryApplyManifest(lastDownload, "2download file error: "))
                {
                    m_loading_error = "";
                    yield return "ok";
                    yield break;
                }
            }
            // Don't try another server: a damaged manifest is the same on all of them.
            if (lastDownload.text is not null)
            {
                yield return m_loading_error;
                yield break;
            }
            if (i + 1 >= mirrors.Count)
            {
                GlobalManager.LogException(
                    new IOException($"all download url error:{m_loading_error}  -\n{lastDownload.error}"));
                yield return lastDownload.error;
                yield break;
            }
            Log.Info("try next downurl");
        }
    }

    private static string GetUpdateConfigUrl() => GetManifestUrl("update", CacheVersion);

    /// <summary>
    /// A number that changes every ten minutes. As a part of URLs, it lets caches keep a file for that long.
    /// </summary>
    private static int CacheVersion => XUtil.GetUnixTimeStamp() / 600;

    private static string GetManifestUrl(string kind, int time) =>
        $"{m_playerDownRootUrl}/{VersionNo.core_version_string}_{kind}.json?n={time}";

    /// <summary>Applies a manifest. If it is missing or damaged, only stores the error and returns false.</summary>
    private static bool TryApplyManifest(WaitForDownloadFile file, string missingFileError)
    {
        var manifest = JsonTree.Parse(file.text);
        if (IsManifest(manifest))
        {
            ApplyManifest(manifest!);
            Log.Info("DownloadUpdateConfig ok" + file.resourceDownUrl);
            return true;
        }
        m_loading_error = (file.text is null ? missingFileError : "parse file error: ") + file.resourceDownUrl;
        Log.Error(m_loading_error);
        return false;
    }

    /// <summary>Loads the bundle with the tables of the game's rules.</summary>
    private static IEnumerator LoadScriptBundle()
    {
        if (AssetBundleManager.instance.LoadAssetBundleAsync("script") is not { } load)
        {
            m_loading_error = "download script error: fail to find bundle script";
            yield return m_loading_error;
            yield break;
        }
        m_curStartStage = load;
        if (!load.isLoadOver)
            yield return load;
        if (load.state == IWaitForLoad.STATE.ERROR)
            m_loading_error = "download script error: " + load.error;
        else
            ConfigManager.UnloadAll();
        yield return load.error;
    }

    private static IEnumerator DownloadPreupdateAssetBundles()
    {
        using var load = new WaitForDownloadAssetBundles(GetPreUpdateList());
        ScheduleWaitForRequest(load);
        m_curStartStage = load;
        if (!load.isLoadOver)
            yield return load;
        if (load.state == IWaitForLoad.STATE.ERROR)
            m_loading_error = "download file error: " + load.error;
        yield return load.error;
    }

    private static bool IsBuiltIn(string bundle)
    {
        var isBuiltIn = AssetBundleManager.instance.IsAssetBundleCache(bundle);
        if (isBuiltIn)
            Log.Info("local bundle exist, not need download:" + bundle);
        return isBuiltIn;
    }
}
