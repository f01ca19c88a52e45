/*
 * Lets lords search and found alliances, and lets alliances invite lords, advertise and set their
 * conditions for joining. ListAlliances serves both the ranking and the search, and marks where
 * the player has applied. A new alliance is created, configured, given its founder as leader and
 * only then starts recruiting. Applications and invitations are stored on the alliance under the
 * lord's ID as text.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

// Finding and founding alliances, and recruiting members.
internal sealed partial class GroupAction
{
    /// <summary>
    /// Pages count from 1: page 2 skips 30 alliances and shows the 31st to the 60th.
    /// </summary>
    private const int PageSize = 30, MaxPage = 1000, InitialRecruits = 3, RecruitsPerHorn = 5, ApprovalRequired = 2;

    public void groupRanking() => Reply["rank"] = ListAlliances(_ => true);

    public void searchGroup()
    {
        var name = Form.Text("name").Trim();
        var lang = Form.Id("lang");
        // Name or tag may contain the text in any case, and a given language must match as well.
        // The filter runs before paging, so a page is filled with matches. Sorting full alliances
        // last keeps the order by power within both groups.
        Reply["group_arr"] = ListAlliances(alliance => (lang == "" || alliance.Language == lang)
            && (alliance.Name.Contains(name, StringComparison.OrdinalIgnoreCase)
            || alliance.Tag.Contains(name, StringComparison.OrdinalIgnoreCase)));
    }

    public void create()
    {
        if (Player.HasAlliance)
            throw new RefusalException(NotAllowed);
        // The diamonds are charged before the name, tag, crest and language are checked, so this
        // order relies on a refusal cancelling the changes made before it.
        Player.ChangeGoods("D", -Tables["union"].Long("diamond"));
        // Both names are checked while the arguments are evaluated, before the new alliance exists
        // and could count as their holder.
        var alliance = Alliance.Create(
            Tx, Player.Home.Kingdom, RequireFreeName("name", isTag: false), RequireFreeName("shortName", isTag: true),
            Player.Id);
        (alliance.Settings["g_img"], alliance.Settings["lang"]) = (RequestedCrest("img"), RequestedLanguage());
        // Only type 2 makes applicants wait for approval; other values let them join without it.
        alliance.Settings["wait"] = Form.Int("type") == ApprovalRequired ? 1 : 0;
        alliance.Admit(Player, AllianceRank.Leader);
        AllianceLife.StartRecruiting(alliance, InitialRecruits);
        ReplyWithAlliance(alliance);
    }

    public void findGroupPOS()
    {
        // Uses the leader's current place, which can be in another kingdom than the alliance, so
        // the kingdom is sent too.
        var leaderPosition = Tx.Lords.Find(RequireAlliance(AllianceRank.R1).LeaderId)!.Place;
        Reply["pos"] =
            new JsonObject { ["k"] = leaderPosition.Kingdom, ["x"] = leaderPosition.X, ["y"] = leaderPosition.Y };
    }

    public void viewJoinList()
    {
        var alliance = RequireAlliance(AllianceRank.R4);
        // The keys are lord IDs stored as text. Each must parse and belong to an existing lord, or
        // the whole list fails.
        Reply["group_user"] = new JsonArray(
            [.. alliance.Applications.Select(lord => alliance.MemberRow(Tx.Lords.Find(long.Parse(lord.Key))!))]);
    }

    /// <summary>Returns whether joining the alliance requires approval.</summary>
    public void getWait() => Reply["wait"] = RequireAlliance(AllianceRank.R1).Settings.Int("wait");

    public void powerLimitSetting()
    {
        var limit = Form.Int("num", 0, int.MaxValue);
        (RequireAllianceForChange(AllianceRank.R4).Settings["power_limit"], Reply["power_limit"]) = (limit, limit);
    }

    /// <summary>Invites a lord. A player gets a mail; an NPC applies at once.</summary>
    public void inviteUid()
    {
        var alliance = RequireAlliance(AllianceRank.R3);
        var invited = PlayerByUidk(Form.Id("fidk"));
        if (invited.HasAlliance)
            throw new RefusalException("union_lord_joined");
        // Compares the home kingdom, not the place where the lord currently is. ListAlliances uses
        // the home kingdom as well.
        if (invited.Home.Kingdom != alliance.Kingdom)
            throw new RefusalException("subject_foreign");
        if (alliance.IsFull)
            throw new RefusalException(AllianceFull);
        if (invited.IsNpc)
            alliance.Apply(invited);
        else
            alliance.Invitations[$"{invited.Id}"] = Now;
        // Stands after the branch, so it is called whichever way the lord was invited.
        Mailbox.Notify(Tx, invited.Id, "union_invited", null, Player.Name, alliance.Name, alliance.Id);
    }

    public void sendRecruitTip()
    {
        var alliance = RequireAlliance(AllianceRank.R4);
        // Checked before the horn is used or bought, so a full alliance doesn't pay for recruits
        // it has no room for.
        if (alliance.IsFull)
            throw new RefusalException(AllianceFull);
        Player.UseOrBuy("UN_HORN", 1);
        AllianceLife.StartRecruiting(alliance, RecruitsPerHorn);
        // Line endings become spaces to keep the post on one line. Without a notice, "Wolves: " is
        // trimmed to "Wolves".
        Chat.Post(Player, Chat.World,
            $"{alliance.Name}: {alliance.Settings.Text("outer_message").ReplaceLineEndings(" ")}".TrimEnd(
                ':', ' '), "");
    }

    /// <summary>
    /// Returns an alliance's record. An invited player sees it without the conditions for joining, because he doesn't
    /// have to meet them.
    /// </summary>
    private JsonObject RecordWithConditions(Alliance alliance)
    {
        var record = alliance.GetRecord(Player);
        // Zero stands for no approval and no minimum power. Only this record is changed; the
        // alliance's settings still apply to others.
        if (alliance.Invitations.ContainsKey($"{Player.Id}"))
            (record["wait"], record["power_limit"]) = (0, 0);
        return record;
    }

    /// <summary>
    /// Returns a page of the list of alliances in the player's home kingdom, where he can join one. The list is ordered
    /// by power; full alliances come last.
    /// </summary>
    private JsonArray ListAlliances(Func<Alliance, bool> matches) =>
    [
        .. Rankings.Page(Tx, RankingQuery.OfAlliances("power", Player.Home.Kingdom), 0, int.MaxValue)
            .Select(standing => Alliance.Find(Tx, standing.ParticipantId)!).Where(matches)
            .OrderBy(static alliance => alliance.IsFull)
            .Skip((Form.Int("page", 1, MaxPage) - 1) * PageSize).Take(PageSize)
            .Select(alliance =>
            {
                var record = RecordWithConditions(alliance);
                // Tells clients that the player has already applied here.
                record["join"] = alliance.Applications.ContainsKey($"{Player.Id}") ? 1 : 0;
                return record;
            }),
    ];
}
