namespace Movra.Game;

/// <summary>Finds the assets of every feature and keeps the client's and the server's configuration.</summary>
public partial class ResourceManager : XSmartBehaviour
{
    public static ResourceManager instance { get; private set; } = null!;

    /// <summary>The channel that this build belongs to, and its settings.</summary>
    public static JsonTree clientConfig { get; set; } = new();

    /// <summary>Regions, addresses and platforms.</summary>
    public static JsonTree serverConfig { get; set; } = new();

    /// <summary>The line of the game server in use.</summary>
    public static string serverUrl { get; internal set; } = "";

    protected override void OnCreated() => instance = this;
}
