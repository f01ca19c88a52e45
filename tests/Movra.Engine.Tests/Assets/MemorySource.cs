using System.Text;
using Movra.Engine.Assets;

namespace Movra.Engine.Tests.Assets;

/// <summary>Asset files that a test keeps in memory.</summary>
public sealed class MemorySource : IAssetSource
{
    private readonly Dictionary<string, byte[]> _files = [];

    public void Add(string file, string text) => Add(file, Encoding.UTF8.GetBytes(text));

    public void Add(string file, byte[] bytes) => _files[file] = bytes;

    public void Remove(string file) => _files.Remove(file);

    public byte[]? Read(string file) => _files.GetValueOrDefault(file);
}
