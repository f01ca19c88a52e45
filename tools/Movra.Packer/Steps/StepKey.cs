using System.Security.Cryptography;
using System.Text;

namespace Movra.Packer.Steps;

/// <summary>Calculates a hash of everything that a step's result depends on.</summary>
public sealed class StepKey : IDisposable
{
    private readonly IncrementalHash _hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);

    public StepKey AddText(string text)
    {
        _hash.AppendData(Encoding.UTF8.GetBytes(text));
        _hash.AppendData([0]);
        return this;
    }

    public StepKey AddBytes(ReadOnlySpan<byte> bytes)
    {
        _hash.AppendData(SHA256.HashData(bytes));
        return this;
    }

    /// <summary>Adds a file's name and content, or the fact that it doesn't exist.</summary>
    public StepKey AddFile(string path)
    {
        AddText(Path.GetFileName(path));
        _hash.AppendData(System.IO.File.Exists(path) ? SHA256.HashData(System.IO.File.ReadAllBytes(path)) : [0]);
        return this;
    }

    public StepKey AddFiles(IEnumerable<string> paths)
    {
        foreach (var path in paths)
            AddFile(path);
        return this;
    }

    public string GetHash() => Convert.ToHexStringLower(_hash.GetHashAndReset());

    public void Dispose() => _hash.Dispose();
}
