using System.Diagnostics.CodeAnalysis;

namespace Movra.Game;

/// <summary>
/// Writes a fixed text in place of callbacks, scene objects and other values that JSON can't express.
/// </summary>
public sealed class EmptySerialzerStrategy : IJsonSerializerStrategy
{
    public static readonly EmptySerialzerStrategy EMPTY = new();

    public bool TrySerializeNonPrimitiveObject(object input, [NotNullWhen(true)] out object? output)
    {
        output = "not supported";
        return true;
    }

    public object? DeserializeObject(object? value, Type type) => null;
}
