namespace Movra.Code.Tests;

/// <summary>A list of names that are right all the same: in each line a kind and a name.</summary>
internal sealed class Allowlist(string file)
{
    private readonly HashSet<string> _lines =
        [.. File.ReadLines(Path.Combine(Project.Folder, file)).Where(static line => line.Length > 0 && line[0] != '#')];

    private readonly HashSet<string> _met = [];

    public bool Has(string kind, string name)
    {
        var line = $"{kind} {name}";
        _met.Add(line);
        return _lines.Contains(line);
    }

    /// <summary>Lines that nobody asked for.</summary>
    public IEnumerable<string> Unneeded =>
        _lines.Except(_met).Select(line => $"{file}: take out \"{line}\", which isn't needed any more");
}
