namespace Movra.Game;

// The URLs derived from the server configuration.
public partial class ResourceManager
{
    private static string m_downRootUrl = "";
    private static string m_playerDownRootUrl = "";
    private static string m_serverNoticeUrl = "";

    /// <summary>The HTTP URL of the game server that is in use.</summary>
    public static string serverUrl { get; internal set; } = "";

    /// <summary>The URL of the folder that contains the bundles.</summary>
    public static string bundleDownRootUrl { get; private set; } = "";

    /// <summary>The round-trip time to the server in milliseconds. Always 0, because it isn't measured.</summary>
    public int rtt { get; private set; }

    /// <summary>Returns the kind of bundles that this program reads. All desktop systems use the same kind.</summary>
    public static string GetBundleType() => "StandaloneWindows64";

    public static void RefreshServerUrl()
    {
        Log.Info("RefreshServerUrl " + string.Join(", ", serverConfig.Keys));
        InitServerUrl();
        m_downRootUrl = GetUrls("down_url").FirstOrDefault("");
        bundleDownRootUrl = $"{m_downRootUrl}/{GetBundleType()}/bundles";
        m_playerDownRootUrl = $"{m_downRootUrl}/{GetBundleType()}/{VersionNo.core_version_string}";
        if (serverConfig.GetString("server_update_url") is { Length: > 0 } root)
        {
            m_serverNoticeUrl = $"{root}/{VersionNo.core_version_string}";
            Log.Info("notice url " + m_serverNoticeUrl);
        }
        Log.Info($"server {serverUrl}, downloads {m_downRootUrl}");
    }
}
