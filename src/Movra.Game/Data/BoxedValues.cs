namespace Movra.Game;

/// <summary>Small numbers and truth values as objects, shared since they never change.</summary>
internal static class BoxedValues
{
    private const int Smallest = -1;

    private static readonly object[] s_numbers = [.. Enumerable.Range(Smallest, 1024).Select(n => (object)(long)n)];

    public static readonly object True = true;
    public static readonly object False = false;

    public static object Of(long number) =>
        (ulong)(number - Smallest) < (ulong)s_numbers.Length ? s_numbers[number - Smallest] : number;
}
