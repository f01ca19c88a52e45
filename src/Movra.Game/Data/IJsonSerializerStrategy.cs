using System.Diagnostics.CodeAnalysis;

namespace Movra.Game;

/// <summary>Decides how to write objects that JSON can't express.</summary>
public interface IJsonSerializerStrategy
{
    bool TrySerializeNonPrimitiveObject(object input, [NotNullWhen(true)] out object? output);

    object? DeserializeObject(object? value, Type type);
}
