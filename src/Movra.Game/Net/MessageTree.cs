using Google.Protobuf;

namespace Movra.Game;

public static class MessageTree
{
    /// <summary>
    /// Converts a protobuf message to a tree with the schema's field names. Copies only strings, 32-bit integers and
    /// nested messages. Leaves out "" and 0, because a tree returns these for missing members anyway.
    /// </summary>
    public static JsonTree ToTree(this IMessage message)
    {
        var tree = new JsonTree();
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            var value = field.Accessor.GetValue(message);
            if (value is IMessage inner)
                tree[field.Name] = inner.ToTree();
            else if (value is (int and not 0) or string { Length: > 0 })
                tree[field.Name] = value;
        }
        return tree;
    }
}
