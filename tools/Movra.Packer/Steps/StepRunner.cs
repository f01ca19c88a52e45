using System.Reflection;
using System.Text.Json;

namespace Movra.Packer.Steps;

/// <summary>
/// Runs the steps whose inputs changed since the last packing, and deletes what no step writes any more. A step that
/// finds faults is run again next time; the others still run, so that one packing tells them all. Steps may run at the
/// same time.
/// </summary>
public sealed class StepRunner
{
    // The hash of the packer's sources: its module id changes with every public member of the game.
    private static readonly string? s_packer =
        typeof(StepRunner).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .Single(a => a.Key == "Sources").Value;

    private readonly string _folder;
    private readonly string _recordFile;
    private readonly string _begunFile;
    private readonly Dictionary<string, StepRecord> _last;
    private readonly SortedDictionary<string, StepRecord> _now = new(StringComparer.Ordinal);
    private readonly Func<string, string> _place;
    private readonly string _setting;

    /// <param name="folder">Where the results lie.</param>
    /// <param name="place">Where a file goes instead of the place that its step gives it.</param>
    /// <param name="setting">What all results depend on, besides the packer itself.</param>
    public StepRunner(string folder, Func<string, string> place, string setting)
    {
        _place = place;
        _setting = $"{s_packer} {setting}";
        _folder = Directory.CreateDirectory(folder).FullName;
        _recordFile = Path.Combine(folder, "steps.json");
        _begunFile = Path.Combine(folder, "begun.txt");
        _last = ReadRecords(_recordFile);
        // What a packing that broke off has begun may be half done.
        foreach (var step in File.Exists(_begunFile) ? File.ReadAllLines(_begunFile) : [])
            _last.Remove(step);
    }

    /// <summary>What was wrong; in the order of files once all steps are done.</summary>
    public List<ContentException> Faults { get; } = [];

    /// <summary>Names of the steps that did their work in this packing.</summary>
    public List<string> Done { get; } = [];

    /// <summary>The files of all steps so far, relative to the output folder.</summary>
    public IEnumerable<string> Files => _now.Values.SelectMany(r => r.Files);

    /// <summary>Where the results of slow steps are kept for other checkouts; null for nowhere.</summary>
    public SharedSteps? Shared { get; init; }

    /// <summary>As <see cref="Run"/>, for work that is worth sharing.</summary>
    public void RunSlow(string name, Action<StepKey> inputs, Action<StepOutput> work) =>
        Run(name, inputs, work, Shared);

    public void Run(string name, Action<StepKey> inputs, Action<StepOutput> work, SharedSteps? shared = null)
    {
        using var sum = new StepKey();
        sum.Text(_setting).Text(name);
        inputs(sum);
        var key = sum.Finish();
        if (_last.GetValueOrDefault(name) is { } last && last.Key == key
            && last.Files.All(f => File.Exists(Path.Combine(_folder, f))))
        {
            Note(name, last);
            return;
        }

        lock (_now)
        {
            Done.Add(name);
            File.AppendAllText(_begunFile, name + "\n");
        }
        var output = new StepOutput(_folder, _place);
        try
        {
            if (shared?.TryRestore(key, output) != true)
            {
                work(output);
                shared?.Keep(key, output.Written);
            }
            Note(name, new StepRecord(key, output.Files));
        }
        catch (Exception e) when (ContentException.In(e) is { Count: > 0 } faults)
        {
            foreach (var fault in faults)
                Keep(name, fault);
        }
    }

    public void Finish()
    {
        Faults.Sort(static (a, b) =>
            string.CompareOrdinal(a.File, b.File) is var order && order != 0 ? order : a.Line - b.Line);
        var kept = Files.ToHashSet();
        foreach (var file in _last.Values.SelectMany(r => r.Files).Where(f => !kept.Contains(f)))
            File.Delete(Path.Combine(_folder, file));
        if (Done.Count > 0 || _now.Count != _last.Count)
            StepOutput.WriteWhole(_recordFile, JsonSerializer.SerializeToUtf8Bytes(_now));
        File.Delete(_begunFile);
    }

    // The last good result of a faulty step stays, marked as out of date.
    private void Keep(string name, ContentException fault)
    {
        lock (_now)
            Faults.Add(fault);
        Note(name, new StepRecord("", _last.GetValueOrDefault(name)?.Files ?? []));
    }

    private void Note(string name, StepRecord record)
    {
        lock (_now)
            _now[name] = record;
    }

    private static Dictionary<string, StepRecord> ReadRecords(string file)
    {
        try
        {
            return File.Exists(file)
                ? JsonSerializer.Deserialize<Dictionary<string, StepRecord>>(File.ReadAllBytes(file)) ?? []
                : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }
}
