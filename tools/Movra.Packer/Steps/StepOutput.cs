using System.Text;
using System.Text.Json;

namespace Movra.Packer.Steps;

/// <summary>
/// Writes the files of one step. The given function turns the name of each file into its path in the output folder.
/// </summary>
public sealed class StepOutput(string folder, Func<string, string> outputPathOf)
{
    private readonly List<string> _relativePaths = [];

    /// <summary>The paths of the written files, relative to the output folder.</summary>
    public IReadOnlyList<string> RelativePaths => _relativePaths;

    /// <summary>The name that the step gave to each file, and the file's path on disk.</summary>
    public List<(string Name, string Path)> WrittenFiles { get; } = [];

    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        var relativePath = outputPathOf(name);
        var path = Path.Combine(folder, relativePath);
        WrittenFiles.Add((name, path));
        WriteAtomically(path, bytes);
        _relativePaths.Add(relativePath);
    }

    public void Write(string name, string text) => Write(name, Encoding.UTF8.GetBytes(text));

    public void WriteJson(string name, object value) =>
        Write(name, JsonSerializer.SerializeToUtf8Bytes(value, JsonOptions.Compact));

    /// <summary>Writes a temporary file and then renames it, so that no reader ever finds half a file.</summary>
    internal static void WriteAtomically(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }
}
