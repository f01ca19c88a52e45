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
        var configuration = ReadConfiguration(builtIn);
        foreach (var (key, value) in JsonNode.Parse(settings)!.AsObject())
            configuration[key] = value?.DeepClone();
        configuration["server_url"] = address.ToString();
        configuration["server_update_url"] = address + "download";
        configuration["down_url"] = address + "download";
        _configuration = JsonSerializer.SerializeToUtf8Bytes(configuration);
    }

    public byte[]? Read(string file) => file == Configuration ? _configuration : null;

    private static JsonObject ReadConfiguration(AssetStore builtIn)
    {
        try
        {
            return builtIn.ReadText(Configuration) is { } text ? JsonNode.Parse(text) as JsonObject ?? throw new JsonException() : [];
        }
        catch (JsonException)
        {
            throw new InvalidDataException($"its content is damaged ({Configuration}); install the game anew, the players stay");
        }
    }
}
