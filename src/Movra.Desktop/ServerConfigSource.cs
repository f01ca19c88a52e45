using System.Text.Json;
using System.Text.Json.Nodes;
using Movra.Engine.Assets;

namespace Movra.Desktop;

/// <summary>
/// Provides the server configuration that ships with the program, with the addresses of the current game server.
/// </summary>
public sealed class ServerConfigSource : IAssetSource
{
    private const string Configuration = "server.json";

    private readonly Lazy<byte[]> _configuration;

    /// <param name="address">The address of the game server. Reading the configuration waits until the address is
    /// known.</param>
    public ServerConfigSource(AssetStore builtIn, Task<Uri> address, string settings = "{}")
    {
        var configuration = ReadConfiguration(builtIn);
        foreach (var (key, value) in JsonNode.Parse(settings)!.AsObject())
            configuration[key] = value?.DeepClone();
        _configuration = new Lazy<byte[]>(() =>
        {
            var known = address.GetAwaiter().GetResult();
            configuration["server_url"] = known.ToString();
            configuration["server_update_url"] = known + "download";
            configuration["down_url"] = known + "download";
            return JsonSerializer.SerializeToUtf8Bytes(configuration);
        });
    }

    public byte[]? Read(string file) => file == Configuration ? _configuration.Value : null;

    private static JsonObject ReadConfiguration(AssetStore builtIn)
    {
        try
        {
            return builtIn.ReadText(Configuration) is { } text
                ? JsonNode.Parse(text) as JsonObject ?? throw new JsonException()
                : [];
        }
        catch (JsonException)
        {
            throw new InvalidDataException(
                $"its file {Configuration} is damaged. Please reinstall the game. Your progress will be kept.");
        }
    }
}
