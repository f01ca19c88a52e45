namespace Movra.Code.Tests;

/// <summary>
/// A file of names that a test would report although they are correct. Each line consists of a kind and a name.
/// </summary>
internal sealed class Allowlist(string file)
{
    private readonly HashSet<string> _lines =
        [.. File.ReadLines(Path.Combine(Project.ListFolder, file))
            .Where(static line => line.Length > 0 && line[0] != '#')];

    private readonly HashSet<string> _requested = [];

    public bool Has(string kind, string name)
    {
        var line = $"{kind} {name}";
        _requested.Add(line);
        return _lines.Contains(line);
    }

    /// <summary>A message for each line that can be removed, because no test asked for it.</summary>
    public IEnumerable<string> UnneededLines =>
        _lines.Except(_requested).Select(line => $"{file}: remove \"{line}\", which is no longer needed");
}
