namespace Movra.Game;

// The URLs of the game server. All of them lead to the same game.
public partial class ResourceManager
{
    /// <summary>The index of the URL in use within "server_url".</summary>
    public static int serverUrlIndex { get; private set; }

    /// <summary>The URL of players' portraits, with {0} in place of the player's id.</summary>
    public static string picUrl { get; private set; } = "";

    /// <summary>
    /// Returns the URLs under "server_url" or "socket_server_url". The configuration may contain a list or a single URL
    /// there.
    /// </summary>
    public static List<string> GetUrls(string key) =>
        serverConfig.GetObject(key) is string url ? [url] : serverConfig.GetStringList(key);

    /// <summary>Selects the URL that was the fastest in the player's last measurement, or else the first.</summary>
    public static void InitServerUrl()
    {
        var urls = GetUrls("server_url");
        serverUrlIndex = Math.Max(0, urls.IndexOf(NetworkCheckMgr.GetSaveFasterHttpUrl()));
        serverUrl = urls.Count > 0 ? urls[serverUrlIndex] : "";
        if (serverUrlIndex > 0)
            Log.Info($"found save faster http url:{serverUrl}, use it");
    }

    /// <summary>
    /// Selects the URL with the given index and stores that choice. -1 selects the next URL without storing it; after
    /// the last URL, the first is next.
    /// </summary>
    public static void ChangeServerUrl(int index)
    {
        var urls = GetUrls("server_url");
        if (index == serverUrlIndex || urls.Count == 0)
        {
            Log.Info("http url not need change :" + serverUrl);
            return;
        }
        serverUrlIndex = index < 0 ? (serverUrlIndex + 1) % urls.Count : Math.Min(index, urls.Count - 1);
        serverUrl = urls[serverUrlIndex];
        if (index < 0)
            return;
        Log.Info("change http to:" + serverUrl);
        NetworkCheckMgr.SaveFasterHttpUrl(serverUrl);
    }

    /// <summary>Restores the HTTP URLs that were in use before the last login.</summary>
    public static void ResetUrl()
    {
        if (serverConfig.GetObject("old_server_url") is not { } urls)
            return;
        serverConfig["server_url"] = urls;
        InitServerUrl();
    }

    /// <summary>Replaces the URLs by those in the reply to the login.</summary>
    public static void SetServerUrl(JsonTree reply)
    {
        if (!reply.ContainsKey("http_server_url"))
            return;
        var prefix = clientConfig.GetString("channel") == "google_test" ? "gs_" : "";
        ReplaceUrls("server_url", reply.GetStringList(prefix + "http_server_url"));
        ReplaceUrls("socket_server_url", reply.GetStringList(prefix + "ws_server_url"));
        picUrl = reply.GetString("pic_server_url");
        InitServerUrl();
        GlobalManager.IS_NEW_MAP = reply.GetInt("is_new_map") == 1;

        // Ignore an empty list, because the current URLs still work.
        static void ReplaceUrls(string key, List<string> urls)
        {
            if (urls.Count == 0)
                return;
            serverConfig["old_" + key] = serverConfig.GetObject(key);
            serverConfig[key] = urls;
        }
    }
}
