using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Tests.Assets;
using Movra.Server;

namespace Movra.Game.Tests.Resources;

/// <summary>A game server with downloads that can be broken and mended.</summary>
internal sealed class DownloadServer : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-downloads-").FullName;
    private readonly Dictionary<string, byte[]> _whole = [];
    private LoopbackServer? _server;

    public DownloadServer()
    {
        var packed = Path.Combine(new HostOptions().ContentFolder, "..", "download");
        foreach (var file in Directory.EnumerateFiles(packed, "*", SearchOption.AllDirectories))
            _whole[Path.GetRelativePath(packed, file)] = File.ReadAllBytes(file);
        Mend();
        Start();
    }

    public Uri Address { get; private set; } = new("http://127.0.0.1:0/");

    /// <summary>Lets the host's client start with this server.</summary>
    /// <param name="client">The client's own configuration; by default what it is packed with.</param>
    /// <param name="server">The server configuration that ships with the client; by default one that leads
    /// here.</param>
    public void Use(string? client = null, string? server = null)
    {
        var files = new MemorySource();
        files.Add("server.json", server ?? _server!.Configuration.ToJsonString());
        if (client != null)
            files.Add("client.json", client);
        AssetStore.Current.Mount(files);
        DeviceInfo.Current.HasLocalServer = true;
    }

    /// <summary>Starts it, again at the same address.</summary>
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
    /// Replaces the files whose names match a pattern by what becomes of their bytes; null deletes them.
    /// </summary>
    public void Break(string pattern, Func<byte[], byte[]?> change)
    {
        foreach (var path in Directory.GetFiles(_folder, pattern, SearchOption.AllDirectories))
        {
            if (change(File.ReadAllBytes(path)) is { } bytes)
                File.WriteAllBytes(path, bytes);
            else
                File.Delete(path);
        }
    }

    public void Mend()
    {
        foreach (var (name, bytes) in _whole)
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
