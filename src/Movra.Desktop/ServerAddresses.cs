using System.Text.Json;
using System.Text.Json.Nodes;
using Movra.Engine.Assets;

namespace Movra.Desktop;

/// <summary>Puts a game server's addresses into the server configuration that ships with the program. The rest comes from there.</summary>
public sealed class ServerAddresses : IAssetSource
{
    private const string Configuration = "server.json";

    private readonly byte[] _configuration;

    public ServerAddresses(AssetStore builtIn, Uri address, string settings = "{}")
    {
        var configuration = builtIn.ReadText(Configuration) is { } text ? JsonNode.Parse(text)!.AsObject() : [];
        foreach (var (key, value) in JsonNode.Parse(settings)!.AsObject())
            configuration[key] = value?.DeepClone();
        configuration["server_url"] = address.ToString();
        configuration["server_update_url"] = address + "download";
        configuration["down_url"] = address + "download";
        _configuration = JsonSerializer.SerializeToUtf8Bytes(configuration);
    }

    public byte[]? Read(string file) => file == Configuration ? _configuration : null;
}
