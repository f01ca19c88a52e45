/*
 * Lets authorized members change the alliance's name, tag, crest, notices, country, language and
 * kingdom, and lets lords read and write message boards. Changes to the alliance itself start with
 * RequireAllianceForChange, which checks the rank and notifies the members. The Requested and
 * Require helpers then validate the form and throw a refusal for bad values. Changes to the name,
 * tag, crest or country code end with RedrawMap, so that clients reload the affected map cells.
 */
namespace Movra.Server;

// The alliance's name, crest, notices and message board.
internal sealed partial class GroupAction
{
    /// <summary>
    /// Free, Taken and Invalid are sent to clients as the "code" of checkName, so their values are
    /// part of the protocol.
    /// </summary>
    private const int TagType = 1, Free = 0, Taken = 1, Invalid = 2;
    /// <summary>
    /// The limits are inclusive: names have 3 to 12 characters and tags 3 or 4, so "ABCD" fits
    /// both, while "ABCDE" is too long for a tag.
    /// </summary>
    private const int MaxNameLength = 12, MaxTagLength = 4, MinNameLength = 3, MaxNoticeLength = 599,
        MaxMessageLength = 200;

    /// <summary>
    /// Reserves nothing. The name can be taken before it is used, so RequireFreeName repeats the
    /// check.
    /// </summary>
    public void checkName() => Reply["code"] = GetNameStatus(Form.Text("name"), Form.Int("type") == TagType);

    public void changeName()
    {
        var alliance = RequireAllianceForChange(AllianceRank.Leader);
        var isTag = Form.Int("type") == TagType;
        // Checked before the item is used or bought, so an unusable name is refused without
        // reaching the payment.
        var name = RequireFreeName("name", isTag);
        Player.UseOrBuy(isTag ? "CU2" : "CU1", 1);
        (alliance.Tag, alliance.Name) = isTag ? (name, alliance.Name) : (alliance.Tag, name);
        RedrawMap(alliance);
    }

    public void setMessage()
    {
        var alliance = RequireAllianceForChange(AllianceRank.R4);
        var type = Form.Id("type");
        var text = Form.Text("msg");
        // Counts line breaks, of which a text has one fewer than lines. A text with exactly
        // MaxLines lines therefore passes, and one more break is refused.
        if (text.Length > MaxNoticeLength || text.AsSpan().Count('\n') >= ActionForm.MaxLines)
            throw new RefusalException("ask_41");
        // The key is worked out before anything is assigned, so an unknown type is refused without
        // leaving a setting behind.
        alliance.Settings[type is "inner" or "outer" ? type + "_message" : throw RefusalException.Impossible()] = text;
    }

    public void viewGroupImg() => Reply["g_img"] = RequireAlliance(AllianceRank.R1).Settings.Text("g_img");

    public void setGroupImg()
    {
        var alliance = RequireAllianceForChange(AllianceRank.Leader);
        alliance.Settings["g_img"] = RequestedCrest("id");
        // RequestedCrest accepts only keys of "flag_price", so the price looked up here has a row.
        Player.ChangeGoods("D", -Tables["union"].Long("flag_price." + RequestedCrest("id")));
        RedrawMap(alliance);
    }

    public void setCountryCode()
    {
        var alliance = RequireAllianceForChange(AllianceRank.R4);
        // With "takeoff" set to 1, the code is cleared and the form's "code" isn't read.
        var code = Form.Int("takeoff") == 1 ? "" : Form.Id("code");
        if (code != "" && !Tables["national_flag"].Members().Any(flag => $"{flag.Value}" == code))
            throw RefusalException.Impossible();
        (alliance.Settings["country_code"], Reply["code"]) = (code, code);
        RedrawMap(alliance);
    }

    public void setGroupLang() => RequireAllianceForChange(AllianceRank.R4).Settings["lang"] = RequestedLanguage();

    /// <summary>Moves the alliance to its leader's home kingdom.</summary>
    public void changeKid()
    {
        var alliance = RequireAllianceForChange(AllianceRank.Leader);
        // The refusal for an alliance that is already in the leader's kingdom is thrown before the
        // assignment.
        alliance.Kingdom = alliance.Kingdom != Player.Home.Kingdom
            ? Player.Home.Kingdom
            : throw new RefusalException("Maincity_326");
    }

    public void viewGroupMessage()
    {
        var alliance = RequestedAlliance();
        Reply["msg"] = alliance.MessageBoard.DeepClone();
        // Only a reader from the alliance itself has an unread mark to clear; visitors leave the
        // member data untouched.
        if (alliance == Player.Alliance)
            alliance.MemberData(Player.Id).Remove("unread");
    }

    /// <summary>
    /// Measures the trimmed text before line endings are replaced. That is enough, because each
    /// ending becomes a single space and the text can't grow.
    /// </summary>
    public void setGroupMessage() => RequestedAlliance().Post(
        LordSummary.Of(Player), Form.Text("msg").Trim() switch
        {
            "" => throw RefusalException.Impossible(),
            { Length: > MaxMessageLength } => throw new RefusalException("ask_41"),
            var text => text.ReplaceLineEndings(" "),
        });

    /// <summary>
    /// Returns the player's alliance so that the caller can change it, and notifies its members. A refusal also cancels
    /// the notification.
    /// </summary>
    private Alliance RequireAllianceForChange(AllianceRank minRank)
    {
        // The rank is checked first, so a player who lacks it triggers no notification.
        var alliance = RequireAlliance(minRank);
        alliance.NotifyChangeBy(Player.Id);
        return alliance;
    }

    /// <summary>
    /// Makes clients reload the map cells that show the alliance's name and crest: its members' castles, its buildings
    /// and its wonders.
    /// </summary>
    private void RedrawMap(Alliance alliance)
    {
        foreach (var place in alliance.Members.Select(member => member.Place)
            .Concat(Tx.Cells.Where("alliance = @0", alliance.Id).Select(cell => cell.Place)))
            Tx.Cells.MarkChanged(place);
    }

    private string RequestedCrest(string field) =>
        Form.Id(field) is var crest && Tables["union"].Tree("flag_price")!.ContainsKey(crest)
            ? crest
            : throw RefusalException.Impossible();

    private string RequestedLanguage() =>
        Form.Id("lang") is var lang && Tables["union_language"][lang] is not null
        ? lang : throw RefusalException.Impossible();

    /// <summary>
    /// Returns the form's text unchanged if it is free, and otherwise picks the error for a taken
    /// or an unfit name.
    /// </summary>
    private string RequireFreeName(string field, bool isTag) => GetNameStatus(Form.Text(field), isTag) switch
    {
        Free => Form.Text(field),
        Taken => throw new RefusalException("clan_function_79"),
        _ => throw new RefusalException(isTag ? "clan_tag_unfit" : "clan_function_80"),
    };

    private int GetNameStatus(string name, bool isTag)
    {
        if (name.Length < MinNameLength || name.Length > (isTag ? MaxTagLength : MaxNameLength)
            || !ActionForm.IsName(name))
            return Invalid;
        // Ignores the case of other alliances' names. A leader may change the case of his own alliance's name.
        var column = isTag ? "tag" : "name";
        // An exact match counts even if the player's own alliance holds it; a match that differs
        // in case counts only for others. For the leader of "Wolves", "Wolves" is taken and
        // "WOLVES" is free, but another alliance can have neither. A column can't be a query
        // parameter, so it is inserted as text and must remain one of the two fixed names.
        var findHolder =
            $"SELECT id FROM alliances WHERE {column} = @0 OR (id <> @1 AND {column} = @0 COLLATE NOCASE)";
        return Sql.First(findHolder, name, Player.AllianceId) is null ? Free : Taken;
    }
}
