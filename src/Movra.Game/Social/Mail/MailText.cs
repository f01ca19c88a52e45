namespace Movra.Game;

/// <summary>
/// Formats the texts of a mail for labels. A mail from the game has the "key" of its text and the "words" to insert.
/// Other mails were written by lords.
/// </summary>
public static class MailText
{
    /// <summary>
    /// Returns the title of a mail. For the prize of an event, this is the event's name, because several events often
    /// end at once.
    /// </summary>
    public static string GetTitle(JsonTree mail) =>
        mail.GetString("key").Split('_') is ["letter", "event", "rank" or "stage", ..]
            && mail.GetStringList("words") is [_, var name] ? TranslateWord(name)
        : mail.GetString("key") is { Length: > 0 } key ? Localization.Get(key + "_title")
        : Markup.Escape(mail.GetString("title") is { Length: > 0 } title
            ? $"{mail.GetString("name")}: {title}"
            : mail.GetString("name"));

    /// <summary>Returns the text of a mail. For a conversation, this is the last message.</summary>
    public static string GetBody(JsonTree mail) => mail.GetString("key") is { Length: > 0 } key
        ? UnionTexts.Format(key, [.. mail.GetStringList("words").Select(TranslateWord)])
        : ChatText.ToMarkup((mail.GetSubJsonTreeList("thread").LastOrDefault() ?? mail).GetString("text"));

    /// <summary>
    /// Returns the text that other players see when the owner of a battle report shares it; null if they see the
    /// original text.
    /// </summary>
    public static string? GetSharedBody(JsonTree mail)
    {
        var report = mail.SubTree("report");
        return mail.GetString("key").Split('_') is ["report", "attack" or "defence" or "lair", ..]
            && report.GetSubJsonTreeList("attackers") is [var attacker, ..]
            && report.GetSubJsonTreeList("defenders") is [var defender, ..]
            && mail.GetStringList("words") is [_, var x, var y, ..]
            ? Localization.Format(report.GetBool("won") ? "mail_shared_won" : "mail_shared_lost",
                TranslateWord(attacker.GetString("name")), TranslateWord(defender.GetString("name")), x, y)
            : null;
    }

    /// <summary>
    /// Whether soldiers of the report's owner have died. Soldiers die if the hospitals have no bed for them.
    /// </summary>
    public static bool ReportsDeadSoldiers(JsonTree mail) =>
        mail.GetString("key").Split('_') is ["report", "attack" or "defence" or "lair" or "monster", ..]
        && mail.GetStringList("words") is [_, _, _, _, not "0", ..];

    /// <summary>
    /// Returns the sprite that is named like the mail's text key, or the icon of the mail's tab if there is no such
    /// sprite.
    /// </summary>
    public static string GetIcon(JsonTree mail) =>
        AssetStore.Current.HasSprite(mail.GetString("key"))
            ? mail.GetString("key")
            : MailTab.FindByType(mail.GetInt("tp")).Icon;

    /// <summary>
    /// Escapes a word for a label. A word that begins with "@" is a text key and is translated first.
    /// </summary>
    public static string TranslateWord(string word) =>
        Markup.Escape(word.StartsWith('@') ? Localization.Get(word[1..]) : word);

    /// <summary>
    /// Returns the link that a mail offers, for example to a map position or to the list of events. <see cref="Links"/>
    /// can open it.
    /// </summary>
    public static string? FindLink(JsonTree mail) => mail.GetString("key") switch
    {
        "report_captured" or "report_ransom" or "report_ransomed" or "report_released" or "report_escaped" or "report_executed"
            or "report_poisoned" => "event:LORD",
        "report_prisoner" or "report_offer" => "event:PRISON",
        _ when mail.GetSubJsonTree("pos") is { } position =>
            $"event:KINGDOM_POS,{position.GetInt("k")},{position.GetInt("x")},{position.GetInt("y")}",
        "union_invited" or "union_accepted" when mail.GetStringList("words") is [.., var union]
            && union.All(char.IsAsciiDigit) =>
            "event:UNION," + union,
        "letter_event_stage" or "letter_event_rank" or "letter_event_rank_union" or "letter_event_rank_kingdom" =>
            "event:ACTIVITY",
        "letter_arena_best" or "letter_arena_day" => "event:ARENA,1",
        "letter_ancient_arena_day" => "event:ARENA,2",
        _ => ChatText.FindLink(mail.GetString("text")),
    };

    /// <summary>
    /// Returns the text key for the button that opens the mail's link. The button has a text of its own if the link
    /// leads to the enemy's castle instead of the position named in the mail.
    /// </summary>
    public static string GetLinkTextKey(JsonTree mail)
    {
        if (FindLink(mail)?.StartsWith("event:KINGDOM_POS", StringComparison.Ordinal) == false)
            return "word_go";
        var position = mail.SubTree("pos");
        return mail.GetStringList("words") is [_, var x, var y, ..] && !position.IsEmpty
            && (x, y) != ($"{position.GetInt("x")}", $"{position.GetInt("y")}")
            ? "mail_go_enemy"
            : "mail_go";
    }
}
