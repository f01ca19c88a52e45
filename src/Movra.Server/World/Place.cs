namespace Movra.Server;

/// <summary>The position of a cell on a kingdom's map.</summary>
internal readonly record struct Place(int Kingdom, int X, int Y)
{
    /// <summary>Returns a text that <see cref="Parse"/> can read. The scheduler uses it as a key.</summary>
    public override string ToString() => $"{Kingdom},{X},{Y}";

    public static Place Parse(string key) =>
        key.Split(',').Select(int.Parse).ToArray() is [var k, var x, var y]
            ? new Place(k, x, y)
            : throw new FormatException(key);
}
