using System.Text;

namespace Movra.Server;

/// <summary>Converts names so that those that look the same become equal, however they were typed.</summary>
internal static class NameNormalizer
{
    /// <summary>Each row is an accent, followed by pairs of a capital letter without and with this accent.</summary>
    private static readonly string[] s_accents =
    [
        "\u0300AÀEÈIÌOÒUÙÜǛNǸЕЀИЍĒḔŌṐWẀÂẦĂẰÊỀÔỒƠỜƯỪYỲ",
        "\u0301AÁEÉIÍOÓUÚYÝCĆLĹNŃRŔSŚZŹÜǗGǴÅǺÆǼØǾΑΆΕΈΗΉΙΊΟΌΥΎΩΏГЃКЌÇḈĒḖÏḮKḰMḾÕṌŌṒPṔŨṸWẂÂẤĂẮÊẾÔỐƠỚƯỨ",
        "\u0302AÂEÊIÎOÔUÛCĈGĜHĤJĴSŜWŴYŶZẐẠẬẸỆỌỘ", "\u0303AÃNÑOÕIĨUŨVṼÂẪĂẴEẼÊỄÔỖƠỠƯỮYỸ",
        "\u0304AĀEĒIĪOŌUŪÜǕÄǞȦǠÆǢǪǬÖȪÕȬȮȰYȲИӢУӮGḠḶḸṚṜ", "\u0306AĂEĔGĞIĬOŎUŬУЎИЙЖӁАӐЕӖȨḜẠẶ",
        "\u0307CĊEĖGĠIİZŻAȦOȮBḂDḊFḞHḢMṀNṄPṖRṘSṠŚṤŠṦṢṨTṪWẆXẊYẎ",
        "\u0308AÄEËIÏOÖUÜYŸΙΪΥΫЕЁІЇАӒӘӚЖӜЗӞИӤОӦӨӪЭӬУӰЧӴЫӸHḦÕṎŪṺWẄXẌ", "\u0309AẢÂẨĂẲEẺÊỂIỈOỎÔỔƠỞUỦƯỬYỶ", "\u030aAÅUŮ",
        "\u030bOŐUŰУӲ", "\u030cCČDĎEĚLĽNŇRŘSŠTŤZŽAǍIǏOǑUǓÜǙGǦKǨƷǮHȞ", "\u030fAȀEȄIȈOȌRȐUȔѴѶ", "\u0311AȂEȆIȊOȎRȒUȖ",
        "\u031bOƠUƯ", "\u0323BḄDḌHḤKḲLḶMṂNṆRṚSṢTṬVṾWẈZẒAẠEẸIỊOỌƠỢUỤƯỰYỴ", "\u0324UṲ", "\u0325AḀ", "\u0326SȘTȚ",
        "\u0327CÇGĢKĶLĻNŅRŖSŞTŢEȨDḐHḨ", "\u0328AĄEĘIĮUŲOǪ", "\u032dDḒEḘLḼNṊTṰUṶ", "\u032eHḪ", "\u0330EḚIḬUṴ",
        "\u0331BḆDḎKḴLḺNṈRṞTṮZẔ",
    ];

    private static readonly Dictionary<char, (char Letter, char Accent)> s_parts = s_accents
        .SelectMany(static row => row.Skip(1).Chunk(2).Select(pair => (Whole: pair[1], Parts: (pair[0], row[0]))))
        .ToDictionary(static letter => letter.Whole, static letter => letter.Parts);

    /// <summary>
    /// Returns the name in capitals. Accents become separate characters, and invisible joiners and emoji selectors are
    /// removed.
    /// </summary>
    public static string Normalize(string name)
    {
        var result = new StringBuilder(name.Length);
        foreach (var letter in name.ToUpperInvariant())
            Add(result, letter);
        return result.ToString();
    }

    private static void Add(StringBuilder result, char letter)
    {
        if (letter is '\u200c' or '\u200d' or '\ufe0f')
            return;
        if (s_parts.TryGetValue(letter, out var parts))
        {
            Add(result, parts.Letter);
            letter = parts.Accent;
        }
        var index = result.Length;
        while (IsAccent(letter) && index > 0 && IsAccent(result[index - 1]) && result[index - 1] > letter)
            index--;
        result.Insert(index, letter);
    }

    private static bool IsAccent(char letter) => letter is >= '\u0300' and <= '\u036f';
}
