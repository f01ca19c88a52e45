namespace Movra.Game;

/// <summary>A list of values of any type. Paths address its elements by index.</summary>
public sealed class JsonArray : List<object?>
{
    public JsonArray()
    {
    }

    public JsonArray(IEnumerable<object?> values) : base(values)
    {
    }

    public override string ToString() => Ostrel.SerializeObject(this) ?? "";
}
