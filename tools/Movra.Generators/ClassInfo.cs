/*
 * Merges the partial declarations that share a name into one class, with its base, methods and
 * string fields.
 */
namespace Movra.Generators;

/// <summary>A class with all its partial declarations.</summary>
internal sealed class ClassInfo(IGrouping<string, TypePart> parts)
{
    public string Name => parts.Key;

    /// <summary>
    /// Not every part has to name the base class, so the first one that does decides.
    /// </summary>
    public string? Base { get; } = parts.Select(static part => part.Base)
        .FirstOrDefault(static name => name is not null);

    public bool IsAbstract { get; } = parts.Any(static part => part.IsAbstract);

    public IReadOnlyList<Method> AllMethods { get; } = [.. parts.SelectMany(static part => part.Methods)];

    public ILookup<string, Method> Methods => field ??= AllMethods.ToLookup(static method => method.Name);

    /// <summary>
    /// Grouping keeps the first value of a repeated name, where ToDictionary alone would throw.
    /// </summary>
    public Dictionary<string, string> StringFields { get; } =
        parts.SelectMany(static part => part.StringFields).GroupBy(static text => text.Key)
            .ToDictionary(static text => text.Key, static text => text.First().Value);
}
