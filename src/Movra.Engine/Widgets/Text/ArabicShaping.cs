namespace Movra.Engine.Widgets;

/// <summary>
/// Chooses the shapes of Arabic letters, which depend on their neighbours. Fonts have a separate character for each
/// shape.
/// </summary>
internal static class ArabicShaping
{
    // The letters in the order of Unicode's presentation forms. Each letter has up to four forms: isolated, final,
    // initial and medial.
    private const string Letters = "ءآأؤإئابةتثجحخدذرزسشصضطظعغفقكلمنهوىي";
    private const string JoinOnlyBackwards = "آأؤإاةدذرزوىژڈڑے";
    private const char Hamza = 'ء', Lam = 'ل', Tatweel = 'ـ';

    /// <summary>The letters that merge into a single shape with a preceding lam.</summary>
    private const string AfterLam = "آأإا";

    private const int FirstForm = 0xfe80, FirstLamForm = 0xfef5;

    private static readonly Dictionary<char, int> s_forms = new()
    {
        ['پ'] = 0xfb56, ['چ'] = 0xfb7a, ['ژ'] = 0xfb8a, ['ک'] = 0xfb8e, ['گ'] = 0xfb92, ['ی'] = 0xfbfc,
        ['ٹ'] = 0xfb66, ['ڈ'] = 0xfb88, ['ڑ'] = 0xfb8c, ['ہ'] = 0xfba6, ['ھ'] = 0xfbaa, ['ے'] = 0xfbae,
    };

    static ArabicShaping()
    {
        var form = FirstForm;
        foreach (var letter in Letters)
        {
            s_forms.Add(letter, form);
            form += letter == Hamza ? 1 : JoinOnlyBackwards.Contains(letter) ? 2 : 4;
        }
    }

    /// <summary>Returns the character for a letter's shape, which depends on the letters around it.</summary>
    /// <param name="length">Set to 2 if the shape stands for two letters.</param>
    public static int FindForm(string text, int index, ref int length)
    {
        var letter = text[index];
        if (!s_forms.TryGetValue(letter, out var form))
            return letter;
        var joinsBack = letter != Hamza && JoinsNext(FindNeighbour(text, index, -1));
        if (letter == Lam && index + 1 < text.Length && AfterLam.IndexOf(text[index + 1]) is var alef and >= 0)
        {
            length = 2;
            return FirstLamForm + 2 * alef + (joinsBack ? 1 : 0);
        }
        var joinsOn = JoinsNext(letter) && FindNeighbour(text, index, 1) is var next && next != Hamza
            && (next == Tatweel || s_forms.ContainsKey(next));
        return form + (joinsBack ? 1 : 0) + (joinsOn ? 2 : 0);
    }

    private static bool JoinsNext(char letter) =>
        letter == Tatweel || letter != Hamza && s_forms.ContainsKey(letter) && !JoinOnlyBackwards.Contains(letter);

    /// <summary>Returns the next letter in a direction, skipping the marks above and below letters.</summary>
    private static char FindNeighbour(string text, int index, int step)
    {
        do
            index += step;
        while (index >= 0 && index < text.Length && text[index] is (>= '\u064b' and <= '\u065f') or '\u0670');
        return index >= 0 && index < text.Length ? text[index] : '\0';
    }
}
