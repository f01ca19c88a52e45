using Google.Protobuf;

namespace Movra.Game;

public static class MessageTree
{
    /// <summary>
    /// A protobuf message as a tree by the schema's field names: its texts, whole numbers and messages. Texts and
    /// numbers that are empty stay out, since they read the same.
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
