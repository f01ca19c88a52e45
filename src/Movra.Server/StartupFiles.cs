using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The files that a client reads before it signs in: server configuration, notice, manifests and bundles.
/// </summary>
internal sealed class StartupFiles(string? folder, ServerAddress address, ILogger log)
{
    private readonly string? _folder = folder == null ? null : Path.GetFullPath(folder);

    public async Task Handle(HttpContext context, string path)
    {
        if (path.EndsWith("/server.json", StringComparison.Ordinal))
        {
            await context.Response.WriteAsync(CreateServerConfiguration(Find(path)).ToJsonString());
            return;
        }
        if (Find(path) is { } file)
            await context.Response.SendFileAsync(file);
        else if (path.EndsWith("/notice.txt", StringComparison.Ordinal))
            // Sends an empty notice, because there is nothing to announce.
            context.Response.StatusCode = StatusCodes.Status200OK;
        else
            context.Response.StatusCode = StatusCodes.Status404NotFound;
    }

    /// <summary>
    /// Returns the server configuration for clients: the settings of the given file, if there is one, and the URLs of
    /// this server.
    /// </summary>
    public JsonObject CreateServerConfiguration(string? file = null)
    {
        var configuration = new JsonObject { ["login_platform"] = "mobile", ["pay_platform"] = "pelmo",
            ["publisher_name"] = "movra" };
        if (file != null)
        {
            try
            {
                foreach (var (key, value) in JsonNode.Parse(File.ReadAllText(file))!.AsObject())
                    configuration[key] = value?.DeepClone();
            }
            catch (Exception exception) when (exception is JsonException or InvalidOperationException or IOException)
            {
                log.LogError("{File} is not a server configuration: {Fault}", file, exception.Message);
            }
        }
        configuration["server_url"] = address.Http.ToString();
        configuration["socket_server_url"] = address.Socket;
        configuration["server_update_url"] = address.Download;
        configuration["down_url"] = address.Download;
        configuration["pay_cb_url"] = address.Http + PayService.Path;
        foreach (var page in (string[])["alipay_gateway", "alipay2_gateway", "paypal_pay_page"])
            configuration[page] = address.Http + PayPage.Path;
        configuration["jinzhu_pay_page"] = $"{address.Http}{PayPage.Path}?m=play";
        return configuration;
    }

    /// <summary>Whether any "server.json" in the downloads sets a flag to "true".</summary>
    public bool IsEnabled(string flag) => Directory.Exists(_folder)
        && Directory.EnumerateFiles(_folder, "server.json", SearchOption.AllDirectories)
            .Any(file => CreateServerConfiguration(file).Text(flag) == "true");

    private string? Find(string path)
    {
        if (_folder == null)
            return null;
        var file = Path.GetFullPath(Path.Combine(_folder, path));
        return file.StartsWith(_folder + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(file)
            ? file
            : null;
    }
}
