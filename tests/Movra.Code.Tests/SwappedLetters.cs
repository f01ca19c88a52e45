namespace Movra.Code.Tests;

/// <summary>Finds misspelt names: those that become another name when two neighbouring letters are swapped.</summary>
internal static class SwappedLetters
{
    /// <param name="codeNames">The names in the code. They count as correct.</param>
    public static IEnumerable<(string Name, string File, string Meant)> Find(IReadOnlySet<string> codeNames)
    {
        // The file of each name, or null if the name occurs more than once.
        var files = new Dictionary<string, string?>();
        foreach (var (file, names) in Content.NamesByFile)
            foreach (var name in names)
                files[name] = files.ContainsKey(name) ? null : file;
        var countsByMaskedName = files.Keys.CountBy(CodeString.MaskDigits).ToDictionary();
        return from entry in files
            where entry.Value is not null && entry.Key.Length > 2
                && !codeNames.Contains(entry.Key) && !NameIndex.IsColour(entry.Key)
            from swap in Swaps(entry.Key)
            where files.ContainsKey(swap.Name) || (swap.IsOfLetters && IsMoreCommon(swap.Name, entry.Key))
            select (entry.Key, entry.Value, swap.Name);

        // If names differ only in their numbers, the spelling that occurs more often is correct.
        bool IsMoreCommon(string meant, string name) =>
            countsByMaskedName.GetValueOrDefault(
                CodeString.MaskDigits(meant)) >= countsByMaskedName[CodeString.MaskDigits(name)];
    }

    // Swaps neighbouring characters, except two digits: numbers like 12 and 21 can both be correct.
    private static IEnumerable<(string Name, bool IsOfLetters)> Swaps(string name) =>
        from index in Enumerable.Range(1, name.Length - 1)
        let letters = (char.IsLetter(name[index - 1]) ? 1 : 0) + (char.IsLetter(name[index]) ? 1 : 0)
        where letters > 0 && name[index - 1] != name[index]
        select ($"{name[..(index - 1)]}{name[index]}{name[index - 1]}{name[(index + 1)..]}", letters == 2);
}
