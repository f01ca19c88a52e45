using System.Text;
using System.Text.Json;

namespace Movra.Packer.Steps;

/// <summary>
/// Writes the files of one step. The given function turns the name of each file into its path in the output folder.
/// </summary>
public sealed class StepOutput(string folder, Func<string, string> outputPathOf)
{
    private readonly List<string> _files = [];

    public IReadOnlyList<string> Files => _files;

    /// <summary>The name that the step gave to each file, and the file's path on disk.</summary>
    public List<(string Name, string Path)> WrittenFiles { get; } = [];

    public void Write(string file, ReadOnlySpan<byte> bytes)
    {
        WrittenFiles.Add((file, Path.Combine(folder, outputPathOf(file))));
        file = outputPathOf(file);
        WriteAtomically(Path.Combine(folder, file), bytes);
        _files.Add(file);
    }

    public void Write(string file, string text) => Write(file, Encoding.UTF8.GetBytes(text));

    public void WriteJson(string file, object value) =>
        Write(file, JsonSerializer.SerializeToUtf8Bytes(value, JsonOptions.Compact));

    /// <summary>Writes a temporary file and then renames it, so that no reader ever finds half a file.</summary>
    internal static void WriteAtomically(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }
}
