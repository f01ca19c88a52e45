namespace Movra.Game;

// The configurations that the client starts with. They hold keys of outside services, so only the names in them are
// logged.
public partial class ResourceManager
{
    /// <summary>Set only where the program checks battles for a server.</summary>
    public static JsonTree? battleServerConfig { get; set; }

    /// <summary>The channel that this build belongs to, and the bundles that came with it.</summary>
    public static JsonTree clientConfig { get; set; } = new();

    /// <summary>
    /// Addresses, regions and platforms: those of the client, overlaid by the server's, the region's and the login's.
    /// </summary>
    public static JsonTree serverConfig { get; set; } = new();

    /// <summary>Narrows a configuration file to one channel: its regions, and what its only region sets.</summary>
    public static void ParseServerJson(JsonTree data, string clientID)
    {
        Log.Info("parse server json, client id:" + clientID);
        if (data.GetSubJsonTree("regions") is not { } channels)
        {
            Log.Info("the server configuration has no regions");
            return;
        }
        var regions = channels.ContainsKey(clientID) ? RegionsIn(channels[clientID]) : [];
        if (regions.Count == 0)
        {
            GlobalManager.LogError(
                $"server json config error: client id not exist {clientID}, only {string.Join(", ", channels.Keys)}");
            data.Remove("regions");
            return;
        }
        if (regions is [var only])
            data.Replace(only.Clone());
        data.SetSubJsonTreeList("regions", regions);
        Log.Info("parse server json finish:" + string.Join(", ", data.Keys));
    }

    /// <summary>Overlays the server configuration and finds its addresses anew.</summary>
    public static void SetCurrentServerConfig(JsonTree cfg)
    {
        Log.Info("SetCurrentServerConfig");
        // A copy: later changes would write into the region that the player may choose again.
        serverConfig.Replace(cfg.Clone());
        // The next login starts on these lines, not on those that another region had before its login.
        if (cfg.ContainsKey("server_url"))
            serverConfig.Remove("old_server_url");
        RefreshServerUrl();
    }

    /// <summary>
    /// A step routine that overlays the server's own file. Without an answer the configuration stays as it is.
    /// </summary>
    private static IEnumerator CheckUpdateServerConfig(bool retry)
    {
        UINetworkLoading.Show("");
        Log.Info("check update server.json");
        if (serverConfig.GetString("server_update_url") is { Length: > 0 } root)
        {
            var url = $"{root}/{VersionNo.core_version_string}/server.json?n={XUtil.GetUnixTimeStamp()}";
            Log.Info("try update server url " + url);
            var get = instance.StartStepRoutine<GetResult>(GlobalManager.instance.http.GetAsync(url));
            yield return get.routineHandle;
            if (get.Value is not { error: "ok" } answer)
                Log.Info(get.Value?.error ?? "no answer");
            else if (JsonTree.Parse(answer.text) is { } update)
            {
                Log.Info("updating server config");
                ParseServerJson(update, clientConfig.GetString("channel"));
                SetCurrentServerConfig(update);
            }
            else
                Log.Warning("the server's configuration is no JSON object and is left out");
        }
        UINetworkLoading.Hide("");
    }

    private static List<JsonTree> RegionsIn(object? value) => value switch
    {
        JsonTree tree => [.. tree.Values.OfType<JsonTree>()],
        IEnumerable list and not string => [.. list.OfType<JsonTree>()],
        _ => [],
    };
}
