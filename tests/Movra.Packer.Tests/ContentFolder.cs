/*
 * Gives each test a folder of its own with three subfolders: content for the sources, out for the
 * packed files and baked for the baked models. A test writes or removes sources, calls Pack as
 * often as it likes and reads the results, and Dispose deletes everything.
 */
using Movra.Packer.Steps;

namespace Movra.Packer.Tests;

/// <summary>A small temporary content folder for one test, and the folder that it is packed into.</summary>
public sealed class ContentFolder : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("movra-content").FullName;

    public string BakedFolder => Path.Combine(_root, "baked");

    public string this[string packed] => File.ReadAllText(PackedPath(packed));

    public string PackedPath(string file) => Path.Combine(_root, "out", file);

    /// <summary>
    /// Creates missing subfolders, replaces an existing file and returns the folder itself, so that
    /// calls can be chained up to Pack.
    /// </summary>
    public ContentFolder Write(string file, string text)
    {
        var path = Path.Combine(_root, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return this;
    }

    public void Remove(string file) => File.Delete(Path.Combine(_root, "content", file));

    /// <summary>
    /// Makes a new ContentPacker over the same folders each time, like a separate run of the
    /// packer.
    /// </summary>
    public StepRunner Pack() =>
        new ContentPacker(Path.Combine(_root, "content"), Path.Combine(_root, "out"), BakedFolder).Pack();

    public void Dispose() => Directory.Delete(_root, recursive: true);
}
