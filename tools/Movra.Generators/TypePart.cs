namespace Movra.Generators;

/// <summary>One of the partial declarations of a class.</summary>
internal sealed record TypePart(
    string Name, string? Base, bool IsAbstract, List<Method> Methods, Dictionary<string, string> StringFields);
