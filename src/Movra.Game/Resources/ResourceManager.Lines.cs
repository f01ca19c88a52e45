namespace Movra.Game;

// The lines of the game server: several addresses that lead to the same game.
public partial class ResourceManager
{
    /// <summary>The place of the line in use among those under "server_url".</summary>
    public static int serverUrlIndex { get; private set; }

    /// <summary>The address of players' portraits, with {0} for the player's id.</summary>
    public static string picUrl { get; private set; } = "";

    /// <summary>The addresses under "server_url" or "socket_server_url", which may also hold a single one.</summary>
    public static List<string> UrlsOf(string key) =>
        serverConfig.GetObject(key) is string line ? [line] : serverConfig.GetStringList(key);

    /// <summary>Takes the line that was the fastest when the player measured them, else the first.</summary>
    public static void InitServerUrl()
    {
        var lines = UrlsOf("server_url");
        serverUrlIndex = Math.Max(0, lines.IndexOf(NetworkCheckMgr.GetSaveFasterHttpUrl()));
        serverUrl = lines.Count > 0 ? lines[serverUrlIndex] : "";
        if (serverUrlIndex > 0)
            Log.Info($"found save faster http url:{serverUrl}, use it");
    }

    /// <summary>
    /// Takes another line and remembers it; -1 takes the next one, after the last the first, for this time only.
    /// </summary>
    public static void ChangeServerUrl(int index)
    {
        var lines = UrlsOf("server_url");
        if (index == serverUrlIndex || lines.Count == 0)
        {
            Log.Info("http url not need change :" + serverUrl);
            return;
        }
        serverUrlIndex = index < 0 ? (serverUrlIndex + 1) % lines.Count : Math.Min(index, lines.Count - 1);
        serverUrl = lines[serverUrlIndex];
        if (index < 0)
            return;
        Log.Info("change http to:" + serverUrl);
        NetworkCheckMgr.SaveFasterHttpUrl(serverUrl);
    }

    /// <summary>Goes back to the lines from before the last login.</summary>
    public static void ResetUrl()
    {
        if (serverConfig.GetObject("old_server_url") is not { } lines)
            return;
        serverConfig["server_url"] = lines;
        InitServerUrl();
    }

    /// <summary>Takes the lines that the login tells.</summary>
    public static void SetServerUrl(JsonTree jst)
    {
        if (!jst.ContainsKey("http_server_url"))
            return;
        var prefix = clientConfig.GetString("channel") == "google_test" ? "gs_" : "";
        Replace("server_url", jst.GetStringList(prefix + "http_server_url"));
        Replace("socket_server_url", jst.GetStringList(prefix + "ws_server_url"));
        picUrl = jst.GetString("pic_server_url");
        InitServerUrl();
        GlobalManager.IS_NEW_MAP = jst.GetInt("is_new_map") == 1;

        // A line that answers is better than none.
        static void Replace(string key, List<string> lines)
        {
            if (lines.Count == 0)
                return;
            serverConfig["old_" + key] = serverConfig.GetObject(key);
            serverConfig[key] = lines;
        }
    }
}
