namespace Movra.Packer.Steps;

/// <summary>
/// The hash of a step's inputs when it last ran, and the files that it wrote, relative to the output folder.
/// </summary>
public sealed record StepRecord(string Key, IReadOnlyList<string> Files);
