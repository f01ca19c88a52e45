namespace Movra.Generators;

/// <summary>
/// What is known about a value from the code alone: a text, a constant ("$" and its name), a parameter of the method,
/// or nothing.
/// </summary>
internal readonly record struct SymbolicValue(string? Text, int Parameter = -1)
{
    /// <summary>The object of the component whose code is read.</summary>
    public static readonly SymbolicValue Own = new("this");

    public static readonly SymbolicValue Unknown = new(null);

    public bool CanBeName => Parameter >= 0 || (Text is not null && this != Own);
}
