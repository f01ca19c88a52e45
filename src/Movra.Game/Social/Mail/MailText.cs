namespace Movra.Game;

/// <summary>
/// The texts of a mail, ready for labels. The game's own have a "key" with "words"; the others a lord has typed.
/// </summary>
public static class MailText
{
    /// <summary>Several events often end at once: their prizes go by their names.</summary>
    public static string Title(JsonTree mail) =>
        mail.GetString("key") is "letter_event_rank" or "letter_event_stage"
            && mail.GetStringList("words") is [_, var name] ? Word(name)
        : mail.GetString("key") is { Length: > 0 } key ? Localization.Get(key + "_title")
        : Markup.Escape(mail.GetString("title") is { Length: > 0 } title
            ? $"{mail.GetString("name")}: {title}"
            : mail.GetString("name"));

    /// <summary>Of a thread, its last line.</summary>
    public static string Body(JsonTree mail) => mail.GetString("key") is { Length: > 0 } key
        ? UnionTexts.Format(key, [.. mail.GetStringList("words").Select(Word)])
        : ChatText.Shown((mail.GetSubJsonTreeList("thread").LastOrDefault() ?? mail).GetString("text"));

    /// <summary>What a battle's letter tells those with whom its reader shares it; null where it speaks to anybody.</summary>
    public static string? SharedBody(JsonTree mail)
    {
        var report = mail.SubTree("report");
        return mail.GetString("key").Split('_') is ["report", "attack" or "defence" or "lair", ..]
            && report.GetSubJsonTreeList("attackers") is [var attacker, ..]
            && report.GetSubJsonTreeList("defenders") is [var defender, ..]
            && mail.GetStringList("words") is [_, var x, var y, ..]
            ? Localization.Format(report.GetBool("won") ? "mail_shared_won" : "mail_shared_lost",
                Word(attacker.GetString("name")), Word(defender.GetString("name")), x, y)
            : null;
    }

    /// <summary>Whether it counts soldiers of its reader as dead: those for whom the hospitals had no bed.</summary>
    public static bool TellsOfDead(JsonTree mail) =>
        mail.GetString("key").Split('_') is ["report", "attack" or "defence" or "lair" or "monster", ..]
        && mail.GetStringList("words") is [_, _, _, _, not "0", ..];

    /// <summary>Its subject's picture, if that has one, or that of its tab.</summary>
    public static string PictureOf(JsonTree mail) =>
        AssetStore.Current.HasSprite(mail.GetString("key"))
            ? mail.GetString("key")
            : MailTab.Of(mail.GetInt("tp")).Icon;

    /// <summary>A word that begins with "@" is a text's key.</summary>
    public static string Word(string word) => Markup.Escape(word.StartsWith('@') ? Localization.Get(word[1..]) : word);

    /// <summary>Where a mail leads, for <see cref="Links"/>: to a place, or from a prize to where it was won.</summary>
    public static string? LinkOf(JsonTree mail) => mail.GetString("key") switch
    {
        "report_captured" or "report_ransom" or "report_ransomed" or "report_released" or "report_escaped" or "report_executed"
            or "report_poisoned" => "event:LORD",
        "report_prisoner" or "report_offer" => "event:PRISON",
        _ when mail.GetSubJsonTree(
            "pos") is { } at => $"event:KINGDOM_POS,{at.GetInt("k")},{at.GetInt("x")},{at.GetInt("y")}",
        "union_invited" or "union_accepted" when mail.GetStringList("words") is [.., var union]
            && union.All(char.IsAsciiDigit) =>
            "event:UNION," + union,
        "letter_event_stage" or "letter_event_rank" => "event:ACTIVITY",
        "letter_arena_best" or "letter_arena_day" => "event:ARENA,1",
        "letter_ancient_arena_day" => "event:ARENA,2",
        _ => ChatText.LinkOf(mail.GetString("text")),
    };

    /// <summary>What the button says that leads there: who was attacked at one place is led to the enemy's.</summary>
    public static string LinkTextOf(JsonTree mail)
    {
        if (LinkOf(mail)?.StartsWith("event:KINGDOM_POS", StringComparison.Ordinal) == false)
            return "word_go";
        var at = mail.SubTree("pos");
        return mail.GetStringList("words") is [_, var x, var y, ..] && !at.IsEmpty
            && (x, y) != ($"{at.GetInt("x")}", $"{at.GetInt("y")}")
            ? "mail_go_enemy"
            : "mail_go";
    }
}
