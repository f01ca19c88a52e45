namespace Movra.Code.Tests;

/// <summary>Finds names that are another one with two neighbouring letters in the wrong order.</summary>
internal static class SwappedLetters
{
    /// <param name="said">The names in code.</param>
    public static IEnumerable<(string Name, string File, string Meant)> Find(IReadOnlySet<string> said)
    {
        // Null where a name stands more than once.
        var homes = new Dictionary<string, string?>();
        foreach (var (file, names) in Content.NamesByFile)
            foreach (var name in names)
                homes[name] = homes.ContainsKey(name) ? null : file;
        var numbered = homes.Keys.CountBy(Text.MaskDigits).ToDictionary();
        return from home in homes
            where home.Value is not null && home.Key.Length > 2
                && !said.Contains(home.Key) && !NameIndex.IsColour(home.Key)
            from swap in Swaps(home.Key)
            where homes.ContainsKey(swap.Name) || (swap.IsOfLetters && IsOfMore(swap.Name, home.Key))
            select (home.Key, home.Value, swap.Name);

        // Of names that differ in their numbers, the few are wrong.
        bool IsOfMore(string meant, string name) =>
            numbered.GetValueOrDefault(Text.MaskDigits(meant)) >= numbered[Text.MaskDigits(name)];
    }

    // Numbers like 12 and 21 are both right.
    private static IEnumerable<(string Name, bool IsOfLetters)> Swaps(string name) =>
        from at in Enumerable.Range(1, name.Length - 1)
        let letters = (char.IsLetter(name[at - 1]) ? 1 : 0) + (char.IsLetter(name[at]) ? 1 : 0)
        where letters > 0 && name[at - 1] != name[at]
        select ($"{name[..(at - 1)]}{name[at]}{name[at - 1]}{name[(at + 1)..]}", letters == 2);
}
