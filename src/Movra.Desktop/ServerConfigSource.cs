using System.Text.Json;
using System.Text.Json.Nodes;
using Movra.Engine.Assets;

namespace Movra.Desktop;

/// <summary>
/// Provides the file server.json: the built-in configuration, changed by the given settings and with the URL of the
/// current game server.
/// </summary>
public sealed class ServerConfigSource : IAssetSource
{
    private const string ConfigurationFile = "server.json";

    private readonly Lazy<byte[]> _configuration;

    /// <param name="serverUrl">URL of the game server. Reading the configuration waits until it is known.</param>
    public ServerConfigSource(AssetStore builtIn, Task<Uri> serverUrl, string settings = "{}")
    {
        var configuration = ReadConfiguration(builtIn);
        foreach (var (key, value) in JsonNode.Parse(settings)!.AsObject())
            configuration[key] = value?.DeepClone();
        _configuration = new Lazy<byte[]>(() =>
        {
            var url = serverUrl.GetAwaiter().GetResult();
            configuration["server_url"] = url.ToString();
            configuration["server_update_url"] = url + "download";
            configuration["down_url"] = url + "download";
            return JsonSerializer.SerializeToUtf8Bytes(configuration);
        });
    }

    public byte[]? Read(string file) => file == ConfigurationFile ? _configuration.Value : null;

    private static JsonObject ReadConfiguration(AssetStore builtIn)
    {
        try
        {
            return builtIn.ReadText(ConfigurationFile) is { } text
                ? JsonNode.Parse(text) as JsonObject ?? throw new JsonException()
                : [];
        }
        catch (JsonException)
        {
            throw new InvalidDataException(
                $"its file {ConfigurationFile} is damaged. Please reinstall the game. Your progress will be kept.");
        }
    }
}
