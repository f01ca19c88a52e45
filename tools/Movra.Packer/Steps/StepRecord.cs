namespace Movra.Packer.Steps;

/// <summary>What a step was last run with and the files that it wrote, relative to the output folder.</summary>
public sealed record StepRecord(string Key, IReadOnlyList<string> Files);
