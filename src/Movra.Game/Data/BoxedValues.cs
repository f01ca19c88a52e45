namespace Movra.Game;

/// <summary>Shares boxed booleans and small numbers, so that reading data creates fewer objects.</summary>
internal static class BoxedValues
{
    private const int MinShared = -1;

    private static readonly object[] s_numbers = [.. Enumerable.Range(MinShared, 1024).Select(n => (object)(long)n)];

    public static readonly object True = true;
    public static readonly object False = false;

    public static object Box(long number) =>
        (ulong)(number - MinShared) < (ulong)s_numbers.Length ? s_numbers[number - MinShared] : number;
}
