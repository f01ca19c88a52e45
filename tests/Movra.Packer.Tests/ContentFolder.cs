using Movra.Packer.Steps;

namespace Movra.Packer.Tests;

/// <summary>A small content folder of a test's own, and where it is packed to.</summary>
public sealed class ContentFolder : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("movra-content").FullName;

    public string Baked => Path.Combine(_root, "baked");

    public string this[string packed] => File.ReadAllText(Packed(packed));

    public string Packed(string file) => Path.Combine(_root, "out", file);

    public ContentFolder With(string file, string text)
    {
        var path = Path.Combine(_root, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return this;
    }

    public void Remove(string file) => File.Delete(Path.Combine(_root, "content", file));

    public StepRunner Pack() =>
        new ContentPacker(Path.Combine(_root, "content"), Path.Combine(_root, "out"), Baked).Pack();

    public void Dispose() => Directory.Delete(_root, recursive: true);
}
