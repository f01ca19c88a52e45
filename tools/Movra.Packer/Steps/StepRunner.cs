using System.Reflection;
using System.Text.Json;

namespace Movra.Packer.Steps;

/// <summary>
/// Runs the steps whose inputs have changed since the last packing, and deletes files that no step writes any more. A
/// step that finds mistakes runs again next time. The other steps still run, so that one packing reports all mistakes.
/// Several steps may run at once.
/// </summary>
public sealed class StepRunner
{
    // The hash of the packer's sources. When it changes, every step runs again. The assembly's module id can't be used
    // instead, because it also changes whenever a public member of the game does.
    private static readonly string? s_packerHash =
        typeof(StepRunner).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .Single(a => a.Key == "Sources").Value;

    private readonly string _folder;
    private readonly string _recordFile;
    private readonly string _startedStepsFile;
    private readonly Dictionary<string, StepRecord> _lastRecords;
    private readonly SortedDictionary<string, StepRecord> _records = new(StringComparer.Ordinal);
    private readonly Func<string, string> _outputPathOf;
    private readonly string _setting;

    /// <param name="folder">The output folder.</param>
    /// <param name="outputPathOf">Returns the path to which a file is written, given the name that its step
    /// chose.</param>
    /// <param name="setting">A text that affects the results of all steps.</param>
    public StepRunner(string folder, Func<string, string> outputPathOf, string setting)
    {
        _outputPathOf = outputPathOf;
        _setting = $"{s_packerHash} {setting}";
        _folder = Directory.CreateDirectory(folder).FullName;
        _recordFile = Path.Combine(folder, "steps.json");
        _startedStepsFile = Path.Combine(folder, "begun.txt");
        _lastRecords = ReadRecords(_recordFile);
        // Forgets the steps that had begun when an earlier packing was interrupted, because their results may be
        // incomplete.
        foreach (var step in File.Exists(_startedStepsFile) ? File.ReadAllLines(_startedStepsFile) : [])
            _lastRecords.Remove(step);
    }

    /// <summary>The mistakes found in the content, sorted by file once all steps are done.</summary>
    public List<ContentException> Errors { get; } = [];

    /// <summary>The names of the steps that ran in this packing.</summary>
    public List<string> ExecutedSteps { get; } = [];

    /// <summary>The files of all steps in this packing so far, relative to the output folder.</summary>
    public IEnumerable<string> Files => _records.Values.SelectMany(r => r.Files);

    /// <summary>The cache of slow steps that other checkouts use too, or null for none.</summary>
    public SharedStepCache? SharedCache { get; init; }

    /// <summary>Runs a slow step like <see cref="Run"/>, and shares its result with other checkouts.</summary>
    public void RunSlow(string name, Action<StepKey> addInputs, Action<StepOutput> execute) =>
        Run(name, addInputs, execute, SharedCache);

    public void Run(string name, Action<StepKey> addInputs, Action<StepOutput> execute, SharedStepCache? shared = null)
    {
        using var stepKey = new StepKey();
        stepKey.AddText(_setting).AddText(name);
        addInputs(stepKey);
        var key = stepKey.GetHash();
        if (_lastRecords.GetValueOrDefault(name) is { } lastRecord && lastRecord.Key == key
            && lastRecord.Files.All(f => File.Exists(Path.Combine(_folder, f))))
        {
            Record(name, lastRecord);
            return;
        }

        lock (_records)
        {
            ExecutedSteps.Add(name);
            File.AppendAllText(_startedStepsFile, name + "\n");
        }
        var output = new StepOutput(_folder, _outputPathOf);
        try
        {
            if (shared?.TryRestore(key, output) != true)
            {
                execute(output);
                shared?.Save(key, output.WrittenFiles);
            }
            Record(name, new StepRecord(key, output.RelativePaths));
        }
        catch (Exception e) when (ContentException.FindIn(e) is { Count: > 0 } errors)
        {
            foreach (var error in errors)
                RecordError(name, error);
        }
    }

    public void Finish()
    {
        Errors.Sort(static (a, b) =>
            string.CompareOrdinal(a.File, b.File) is var order && order != 0 ? order : a.Line - b.Line);
        var currentFiles = Files.ToHashSet();
        foreach (var file in _lastRecords.Values.SelectMany(r => r.Files).Where(f => !currentFiles.Contains(f)))
            File.Delete(Path.Combine(_folder, file));
        if (ExecutedSteps.Count > 0 || _records.Count != _lastRecords.Count)
            StepOutput.WriteAtomically(_recordFile, JsonSerializer.SerializeToUtf8Bytes(_records));
        File.Delete(_startedStepsFile);
    }

    // Keeps the files of the last successful run when a step finds a mistake. The empty key makes the step run again
    // next time.
    private void RecordError(string name, ContentException error)
    {
        lock (_records)
            Errors.Add(error);
        Record(name, new StepRecord("", _lastRecords.GetValueOrDefault(name)?.Files ?? []));
    }

    private void Record(string name, StepRecord record)
    {
        lock (_records)
            _records[name] = record;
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
