namespace Movra.Game;

/// <summary>Colours by name and by quality, as values and as markup tags for labels.</summary>
public static class XColorTable
{
    private static readonly (string Name, Color Color)[] s_clrTable =
    [
        ("blue", BBCodeToColor("0000FF")), ("black", Color.Black), ("cyan", BBCodeToColor("00FFFF")),
        ("green", BBCodeToColor("6CD14F")), ("gray", BBCodeToColor("A1A1A0")), ("magenta", BBCodeToColor("FF00FF")),
        ("red", BBCodeToColor("EF7865")),
        // "white" is a dark grey, the colour of normal text on a light background.
        ("white", BBCodeToColor("636363")),
        ("yellow", BBCodeToColor("FFEB04")), ("purple", BBCodeToColor("A349A4")), ("orange", BBCodeToColor("FF8040")),
        ("pink", BBCodeToColor("DA60A4")),
    ];

    /// <summary>The colours of heroes by quality, starting with quality 0.</summary>
    public static readonly IReadOnlyList<Color> s_hero_quality_colorTable =
        [.. new[] { "FE8023", "057000", "00829E", "9826AA", "A45D1D", "C83B3B", "D2A1E5" }.Select(BBCodeToColor)];

    /// <summary>The colours of items by quality, starting with quality 1.</summary>
    public static readonly IReadOnlyList<Color> s_item_quality_colorTable = s_hero_quality_colorTable;

    private static readonly string[] s_quality_letters = ["D", "C", "B", "A", "S"];

    /// <summary>
    /// Converts a colour's name, or numbers from 0 to 255 written as "red.green.blue" or "red.green.blue.alpha".
    /// Returns black for anything else.
    /// </summary>
    public static Color NameToColor(string name)
    {
        foreach (var (colorName, color) in s_clrTable)
            if (colorName == name)
                return color;
        var parts = name.Split('.');
        var numbers = new float[4];
        numbers[3] = 255;
        if (parts.Length is not (3 or 4))
            return Color.Black;
        for (var i = 0; i < parts.Length; i++)
        {
            if (!int.TryParse(parts[i], CultureInfo.InvariantCulture, out var number))
                return Color.Black;
            numbers[i] = number;
        }
        return new Color(numbers[0] / 255, numbers[1] / 255, numbers[2] / 255, numbers[3] / 255);
    }

    /// <summary>Reads a colour from six hex digits. Each missing or invalid digit counts as F.</summary>
    public static Color BBCodeToColor(string bbcode)
    {
        return Color.FromBytes(Byte(0), Byte(2), Byte(4));

        byte Byte(int index) => (byte)(Digit(index) << 4 | Digit(index + 1));

        int Digit(int index) => index < bbcode.Length && char.IsAsciiHexDigit(bbcode[index])
            ? int.Parse(bbcode.AsSpan(index, 1), NumberStyles.HexNumber, CultureInfo.InvariantCulture)
            : 15;
    }

    /// <summary>Returns the markup tag that starts a colour in a label.</summary>
    public static string ColorToBBCode(Color color) => $"[{color.ToHex()}]";

    public static string NameToBBCode(string name) => ColorToBBCode(NameToColor(name));

    public static Color ItemQualityToColor(int quality) =>
        quality >= 1 && quality <= s_item_quality_colorTable.Count
            ? s_item_quality_colorTable[quality - 1]
            : Color.White;

    public static Color QualityToColor(int quality) => ItemQualityToColor(quality);

    public static string ItemQualityToBBCode(int quality) => ColorToBBCode(ItemQualityToColor(quality));

    public static Color EquipQualityToColor(int quality) =>
        ItemQualityToColor(ZubItemController.EquipQualityToItemQuality(quality));

    public static string EquipQualityToBBColor(int quality) => ColorToBBCode(EquipQualityToColor(quality));

    public static Color HeroQualityToColor(int quality) =>
        s_hero_quality_colorTable[Math.Clamp(quality, 0, s_hero_quality_colorTable.Count - 1)];

    public static string HeroQualityToBBCode(int quality) => ColorToBBCode(HeroQualityToColor(quality));

    public static string HeroQualityToLetter(int quality) => s_quality_letters[HasLetter(quality) ? quality - 1 : 0];

    public static Color MonsterQualityToColor(int quality) =>
        QualityToColor(quality switch { < 2 => 0, < 4 => 1, < 7 => 2, < 11 => 3, _ => 4 });

    public static string QualityToName(int quality) =>
        Localization.Get($"s_quality_{(HasLetter(quality) ? quality : 1)}");

    /// <summary>Returns the colour tag for a hero's military level.</summary>
    public static string GetHeroMilitaryLvToColor(int militaryLevel) => militaryLevel switch
    {
        1 => "[71583A]",
        >= 2 and <= 4 => "[38B427]",
        >= 5 and <= 7 => "[5DA99E]",
        >= 8 and <= 11 => "[D365E3]",
        _ => "[EA773A]",
    };

    public static Color GetRandomColor() => GetRandom().Color;

    public static string GetRandomColorName() => GetRandom().Name;

    private static (string Name, Color Color) GetRandom() =>
        s_clrTable[GlobalManager.GetRandomRangeInt(0, s_clrTable.Length - 1)];

    private static bool HasLetter(int quality) => quality >= 1 && quality <= s_quality_letters.Length;
}
