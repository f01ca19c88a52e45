namespace Movra.Game;

// What is downloaded at the start, before the login. Each stage is a step routine whose result is "ok" or the reason
// why not.
public partial class ResourceManager
{
    /// <summary>
    /// A step routine that brings a language's texts; it has no result when they came with the program.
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

    /// <summary>The bundles that the player needs before the login: the texts of the language.</summary>
    internal static List<string> GetPreUpdateList() =>
        IsBuiltIn(LocalizationMgr.language) ? [] : [LocalizationMgr.language];

    /// <summary>Phones keep large content in a file of its own, which may be missing.</summary>
    private static IEnumerator CheckObbDownload()
    {
        const string checker = "com.qvt.obbdownloader.ObbDownloaderInterface";
        var services = DeviceInfo.Current.Services;
        services.Call(checker, "CheckObbDownload");
        while (services.Ask(checker, "Result") is not (null or "0"))
            yield return null;
        if (services.Ask(checker, "DoesObbFileExist") == "false")
            GlobalManager.LogException(new FileNotFoundException("ObbFileDoesNotExist"));
        yield return null;
    }

    /// <summary>
    /// Tells which bundles there are, from the first of the download servers that has both manifests.
    /// </summary>
    private static IEnumerator DownloadUpdateConfig(bool retry)
    {
        var mirrors = UrlsOf("down_url");
        for (var i = 0; ; i++)
        {
            if (mirrors.Count > 1)
            {
                serverConfig.SetString("down_url", mirrors[i]);
                RefreshServerUrl();
                Log.Info("try downurl :" + mirrors[i]);
            }
            var update = DownloadFile(GetUpdateConfigUrl());
            m_curStartStage = update;
            yield return update;
            var last = update;
            if (TryApply(update, "download file error: "))
            {
                last = DownloadFile(ManifestUrl("bundle", XUtil.GetUnixTimeStamp()));
                yield return last;
                if (TryApply(last, "2download file error: "))
                {
                    m_loading_error = "";
                    yield return "ok";
                    yield break;
                }
            }
            // A broken manifest is the same on all servers.
            if (last.text is not null)
            {
                yield return m_loading_error;
                yield break;
            }
            if (i + 1 >= mirrors.Count)
            {
                GlobalManager.LogException(
                    new IOException($"all download url error:{m_loading_error}  -\n{last.error}"));
                yield return last.error;
                yield break;
            }
            Log.Info("try next downurl");
        }
    }

    private static string GetUpdateConfigUrl() => ManifestUrl("update", TenMinutes);

    /// <summary>For files that caches on the way may keep for that long.</summary>
    private static int TenMinutes => XUtil.GetUnixTimeStamp() / 600;

    private static string ManifestUrl(string kind, int time) =>
        $"{m_playerDownRootUrl}/{VersionNo.core_version_string}_{kind}.json?n={time}";

    /// <summary>Takes a manifest over whole or, when it is broken or missing, not at all.</summary>
    private static bool TryApply(WaitForDownloadFile file, string missing)
    {
        var manifest = JsonTree.Parse(file.text);
        if (IsManifest(manifest))
        {
            ApplyManifest(manifest!);
            Log.Info("DownloadUpdateConfig ok" + file.resourceDownUrl);
            return true;
        }
        m_loading_error = (file.text is null ? missing : "parse file error: ") + file.resourceDownUrl;
        Log.Error(m_loading_error);
        return false;
    }

    /// <summary>Brings the tables of the game's rules.</summary>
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
