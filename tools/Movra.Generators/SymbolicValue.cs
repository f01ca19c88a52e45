namespace Movra.Generators;

/// <summary>
/// What code writes for an object or a name: a text, "$" with a constant, a parameter of the method, or what only a
/// running game knows.
/// </summary>
internal readonly record struct SymbolicValue(string? Text, int Parameter = -1)
{
    /// <summary>The object that the code belongs to.</summary>
    public static readonly SymbolicValue Own = new("this");

    public static readonly SymbolicValue Unknown = new(null);

    public bool IsName => Parameter >= 0 || (Text is not null && this != Own);
}
