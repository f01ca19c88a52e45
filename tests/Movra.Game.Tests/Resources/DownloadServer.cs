using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Tests.Assets;
using Movra.Server;

namespace Movra.Game.Tests.Resources;

/// <summary>A game server whose downloads can be damaged and restored.</summary>
internal sealed class DownloadServer : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-downloads-").FullName;
    private readonly Dictionary<string, byte[]> _originals = [];
    private LoopbackServer? _server;

    public DownloadServer()
    {
        var packedFolder = Path.Combine(new HostOptions().ContentFolder, "..", "download");
        foreach (var file in Directory.EnumerateFiles(packedFolder, "*", SearchOption.AllDirectories))
            _originals[Path.GetRelativePath(packedFolder, file)] = File.ReadAllBytes(file);
        Restore();
        Start();
    }

    public Uri Address { get; private set; } = new("http://127.0.0.1:0/");

    /// <summary>Makes the client that is launched next use this server.</summary>
    /// <param name="clientConfiguration">The content of the client's client.json; null to keep the packed file.</param>
    /// <param name="serverConfiguration">The content of the client's server.json; null for a file with this server's
    /// address.</param>
    public void UseForNextLaunch(string? clientConfiguration = null, string? serverConfiguration = null)
    {
        var files = new MemorySource();
        files.Add("server.json", serverConfiguration ?? _server!.Configuration.ToJsonString());
        if (clientConfiguration != null)
            files.Add("client.json", clientConfiguration);
        AssetStore.Current.Mount(files);
        DeviceInfo.Current.HasLocalServer = true;
    }

    /// <summary>Starts the server. After a stop, it uses the same port as before.</summary>
    public void Start()
    {
        _server = Task.Run(() =>
            LoopbackServer.StartAsync(new LoopbackOptions { Port = Address.Port, ContentFolder = _folder })).Result;
        Address = _server.Address;
    }

    public void Stop()
    {
        _server?.DisposeAsync().AsTask().Wait();
        _server = null;
    }

    /// <summary>
    /// Changes the files whose names match a pattern. The function receives a file's bytes and returns the new ones, or
    /// null to delete the file.
    /// </summary>
    public void ChangeFiles(string pattern, Func<byte[], byte[]?> change)
    {
        foreach (var path in Directory.GetFiles(_folder, pattern, SearchOption.AllDirectories))
        {
            if (change(File.ReadAllBytes(path)) is { } bytes)
                File.WriteAllBytes(path, bytes);
            else
                File.Delete(path);
        }
    }

    public void Restore()
    {
        foreach (var (name, bytes) in _originals)
        {
            var path = Path.Combine(_folder, name);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, bytes);
        }
    }

    public void Dispose()
    {
        Stop();
        Directory.Delete(_folder, recursive: true);
    }
}
