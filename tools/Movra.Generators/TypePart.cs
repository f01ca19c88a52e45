namespace Movra.Generators;

/// <summary>One declaration of a class.</summary>
internal sealed record TypePart(
    string Name, string? Base, bool IsAbstract, List<Method> Methods, Dictionary<string, string> Texts);
