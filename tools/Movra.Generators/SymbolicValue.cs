namespace Movra.Generators;

/// <summary>
/// What the source code shows about a value. <c>Text</c> is the string itself, or "$" and the name of a constant.
/// <c>Parameter</c> is the index of the method's parameter that passes the value, or -1. Nothing is known about a value
/// that has neither.
/// </summary>
internal readonly record struct SymbolicValue(string? Text, int Parameter = -1)
{
    /// <summary>The scene object of the component whose code is analysed.</summary>
    public static readonly SymbolicValue Own = new("this");

    public static readonly SymbolicValue Unknown = new(null);

    public bool CanBeName => Parameter >= 0 || (Text is not null && this != Own);
}
