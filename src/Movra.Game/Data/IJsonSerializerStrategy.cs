using System.Diagnostics.CodeAnalysis;

namespace Movra.Game;

/// <summary>Decides how objects are written that JSON has no form for.</summary>
public interface IJsonSerializerStrategy
{
    bool TrySerializeNonPrimitiveObject(object input, [NotNullWhen(true)] out object? output);

    object? DeserializeObject(object? value, Type type);
}
