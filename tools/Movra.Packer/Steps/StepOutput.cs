using System.Text;
using System.Text.Json;

namespace Movra.Packer.Steps;

/// <summary>Takes the files of one step. The packing decides where each of them lies.</summary>
public sealed class StepOutput(string folder, Func<string, string> place)
{
    private readonly List<string> _files = [];

    public IReadOnlyList<string> Files => _files;

    /// <summary>The name that the step gave each file, and where it lies.</summary>
    public List<(string Name, string Path)> Written { get; } = [];

    public void Write(string file, ReadOnlySpan<byte> bytes)
    {
        Written.Add((file, Path.Combine(folder, place(file))));
        file = place(file);
        WriteWhole(Path.Combine(folder, file), bytes);
        _files.Add(file);
    }

    public void Write(string file, string text) => Write(file, Encoding.UTF8.GetBytes(text));

    public void WriteJson(string file, object value) =>
        Write(file, JsonSerializer.SerializeToUtf8Bytes(value, PackJson.Compact));

    /// <summary>Writes beside the file and renames, so that a reader never meets half a file.</summary>
    internal static void WriteWhole(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }
}
