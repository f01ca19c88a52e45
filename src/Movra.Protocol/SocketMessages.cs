using System.Collections.Frozen;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Shell.Pb3;
using ZubPb3;

namespace Movra.Protocol;

/// <summary>From a socket message's number to its schema name and its body's message type.</summary>
public static class SocketMessages
{
    private static readonly EnumDescriptor s_numbers = Proto.Descriptor.EnumTypes[0];

    private static readonly FrozenDictionary<int, MessageDescriptor> s_bodies = s_numbers.Values
        .Select(value => (value.Number, Body: ZubReflection.Descriptor.FindTypeByName<MessageDescriptor>(value.Name)))
        .Where(pair => pair.Body != null)
        .ToFrozenDictionary(pair => pair.Number, pair => pair.Body!);

    private static readonly JsonFormatter s_wireJson = new(
        JsonFormatter.Settings.Default.WithPreserveProtoFieldNames(true));

    public static IReadOnlyDictionary<int, MessageDescriptor> Bodies => s_bodies;

    /// <summary>The number's name in the schema, empty when it has none.</summary>
    public static string NameOf(int number) => s_numbers.FindValueByNumber(number)?.Name ?? "";

    /// <summary>The type of the number's body; null for numbers that travel as JSON only.</summary>
    public static MessageDescriptor? BodyOf(int number) => s_bodies.GetValueOrDefault(number);

    /// <summary>The body as it travels in a JSON frame: keyed by the schema's field names.</summary>
    public static string ToWireJson(IMessage message) => s_wireJson.Format(message);
}
