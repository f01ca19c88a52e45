namespace Movra.Server;

/// <summary>The server's URLs, which are only known once it has started.</summary>
internal sealed class ServerAddress
{
    public Uri Http { get; set; } = new("http://127.0.0.1/");

    public string Download => Http + "download";

    public string PortraitUrlFormat => Http + "head/{0}";

    public string Socket => $"ws://{Http.Authority}/socket";
}
