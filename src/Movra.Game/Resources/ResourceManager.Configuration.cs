namespace Movra.Game;

// The client's configuration files. They contain keys of external services, so only their members' names are logged.
public partial class ResourceManager
{
    /// <summary>The settings for verifying battles for a server; null when the program runs as a game.</summary>
    public static JsonTree? battleServerConfig { get; set; }

    /// <summary>The distribution channel of this build, and the bundles that came with it.</summary>
    public static JsonTree clientConfig { get; set; } = new();

    /// <summary>
    /// URLs, regions and platforms: the client's own settings, overridden by those of the server, the region and the
    /// login.
    /// </summary>
    public static JsonTree serverConfig { get; set; } = new();

    /// <summary>
    /// Reduces a configuration file to the regions of one channel. If there is only one region, its settings are
    /// applied too.
    /// </summary>
    public static void ParseServerJson(JsonTree data, string channel)
    {
        Log.Info("parse server json, client id:" + channel);
        if (data.GetSubJsonTree("regions") is not { } regionsByChannel)
        {
            Log.Info("the server configuration has no regions");
            return;
        }
        var regions = regionsByChannel.ContainsKey(channel) ? GetRegions(regionsByChannel[channel]) : [];
        if (regions.Count == 0)
        {
            GlobalManager.LogError(
                $"server json config error: client id not exist {channel}, "
                + $"only {string.Join(", ", regionsByChannel.Keys)}");
            data.Remove("regions");
            return;
        }
        if (regions is [var onlyRegion])
            data.Replace(onlyRegion.Clone());
        data.SetSubJsonTreeList("regions", regions);
        Log.Info("parse server json finish:" + string.Join(", ", data.Keys));
    }

    /// <summary>Overrides the server configuration with new settings, and updates the URLs that depend on it.</summary>
    public static void SetCurrentServerConfig(JsonTree cfg)
    {
        Log.Info("SetCurrentServerConfig");
        // Copy the settings, because later changes would otherwise alter the region, which the player may choose again.
        serverConfig.Replace(cfg.Clone());
        // The next login has to start with these URLs, not with those that another region had before its login.
        if (cfg.ContainsKey("server_url"))
            serverConfig.Remove("old_server_url");
        RefreshServerUrl();
    }

    /// <summary>
    /// Overrides the server configuration with the file on the server. Without a reply, the configuration stays
    /// unchanged.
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
            if (get.Value is not { error: "ok" } reply)
                Log.Info(get.Value?.error ?? "no answer");
            else if (JsonTree.Parse(reply.text) is { } update)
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

    private static List<JsonTree> GetRegions(object? value) => value switch
    {
        JsonTree tree => [.. tree.Values.OfType<JsonTree>()],
        IEnumerable list and not string => [.. list.OfType<JsonTree>()],
        _ => [],
    };
}
