namespace Movra.Game;

/// <summary>Tile ids and levels as texts, made once: a dragged map asks for them all the time.</summary>
internal static class MapNames
{
    private static readonly string?[] s_numbers = new string?[1024];

    public static string Of(int number) => (uint)number < s_numbers.Length
        ? s_numbers[number] ??= number.ToString(CultureInfo.InvariantCulture)
        : number.ToString(CultureInfo.InvariantCulture);
}
