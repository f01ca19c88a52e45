namespace Movra.Game;

/// <summary>
/// A list of values of any type. In the paths of a <see cref="JsonTree"/>, elements are addressed by index: "list.0".
/// </summary>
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
