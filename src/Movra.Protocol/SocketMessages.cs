using System.Collections.Frozen;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Shell.Pb3;
using ZubPb3;

namespace Movra.Protocol;

/// <summary>
/// Maps the numbers of socket messages to their names in the schema and to the types of their bodies.
/// </summary>
public static class SocketMessages
{
    private static readonly EnumDescriptor s_numbers = Proto.Descriptor.EnumTypes[0];

    private static readonly FrozenDictionary<int, MessageDescriptor> s_bodyTypes = s_numbers.Values
        .Select(value => (value.Number, Body: ZubReflection.Descriptor.FindTypeByName<MessageDescriptor>(value.Name)))
        .Where(pair => pair.Body != null)
        .ToFrozenDictionary(pair => pair.Number, pair => pair.Body!);

    private static readonly JsonFormatter s_wireJson = new(
        JsonFormatter.Settings.Default.WithPreserveProtoFieldNames(true));

    public static IReadOnlyDictionary<int, MessageDescriptor> Bodies => s_bodyTypes;

    /// <summary>Returns a message's name in the schema, or "" if it has none.</summary>
    public static string NameOf(int number) => s_numbers.FindValueByNumber(number)?.Name ?? "";

    /// <summary>Returns the type of a message's body, or null if the message is only sent as JSON.</summary>
    public static MessageDescriptor? GetBodyType(int number) => s_bodyTypes.GetValueOrDefault(number);

    /// <summary>Converts a body to JSON as it is sent in a JSON frame, with the schema's field names as keys.</summary>
    public static string ToWireJson(IMessage message) => s_wireJson.Format(message);
}
