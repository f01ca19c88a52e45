namespace Movra.Generators;

/// <summary>
/// What is known about a value from the code alone: a text, a constant ("$" and its name), a parameter of the method,
/// or nothing.
/// </summary>
internal readonly record struct SymbolicValue(string? Text, int Parameter = -1)
{
    /// <summary>The object that the component with this code belongs to.</summary>
    public static readonly SymbolicValue Own = new("this");

    public static readonly SymbolicValue Unknown = new(null);

    public bool IsName => Parameter >= 0 || (Text is not null && this != Own);
}
