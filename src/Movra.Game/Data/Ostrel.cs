using System.Runtime.Serialization;
using System.Text;

namespace Movra.Game;

/// <summary>Reads and writes JSON text for the whole client.</summary>
public static class Ostrel
{
    private const int BUILDER_CAPACITY = 2000;

    [ThreadStatic]
    private static StringBuilder? s_builder;

    /// <summary>
    /// Reads the value at the start of a text: a <see cref="JsonTree"/>, a <see cref="JsonArray"/>, a list of integers,
    /// floats or strings, or a single value. Anything after it is ignored.
    /// </summary>
    /// <exception cref="SerializationException">The text is malformed.</exception>
    public static object? DeserializeObject(string? text)
    {
        if (text is null)
            return null;
        using var reader = new JsonTextReader(text);
        return reader.ParseValue();
    }

    public static bool TryDeserializeObject(string? text, out object? value)
    {
        try
        {
            value = DeserializeObject(text);
            return true;
        }
        catch (SerializationException)
        {
            value = null;
            return false;
        }
    }

    /// <summary>Parses an object received from a server. See <see cref="JsonTree.ParseReceived"/>.</summary>
    internal static JsonTree? DeserializeReceived(string? text)
    {
        try
        {
            using var reader = new JsonTextReader(text, isReceived: true);
            return reader.ParseValue() as JsonTree;
        }
        catch (SerializationException)
        {
            return null;
        }
    }

    public static string? SerializeObject(object? value) => SerializeObject(value, EmptySerialzerStrategy.EMPTY);

    /// <summary>Returns a value as JSON text, or null if it contains something that can't be written.</summary>
    public static string? SerializeObject(object? value, IJsonSerializerStrategy strategy)
    {
        // Clears the field while the builder is in use, because the strategy may call this method again.
        var text = s_builder ?? new StringBuilder(BUILDER_CAPACITY);
        s_builder = null;
        var json = new JsonTextWriter(text, strategy).SerializeValue(value) ? text.ToString() : null;
        if (text.Length <= BUILDER_CAPACITY)
            s_builder = text.Clear();
        return json;
    }
}
