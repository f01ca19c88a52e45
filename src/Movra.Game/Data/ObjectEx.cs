namespace Movra.Game;

public static class ObjectEx
{
    /// <summary>Whether a value has a numeric type. Strings of digits and booleans don't count.</summary>
    public static bool IsNumber(this object? value) =>
        value is int or float or long or double or uint or ulong or short or ushort or byte or sbyte or decimal;
}
