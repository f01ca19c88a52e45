namespace Movra.Game;

public static class ObjectEx
{
    /// <summary>
    /// True for integers of any width, floats, doubles and decimals; false for texts of digits and booleans.
    /// </summary>
    public static bool IsNumber(this object? value) =>
        value is int or float or long or double or uint or ulong or short or ushort or byte or sbyte or decimal;
}
