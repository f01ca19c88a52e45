using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Notices: the members' badge counts, the board on which anybody may write, and automatic lines in the alliance's chat.
internal sealed partial class Alliance
{
    public const int HelpBadge = 6, GiftBadge = 7, JoinBadge = 8, MessageBadge = 9, VoteBadge = 13;

    private const int MaxMessages = 50;

    private const string LeavingNotice = "6", RankNotice = "29", AidNotice = "33", RallyNotice = "34",
        TitleNotice = "35";

    public JsonArray MessageBoard => (JsonArray)(Data["board"] ??= new JsonArray());

    /// <summary>The members who are real players.</summary>
    public IEnumerable<Player> Players =>
        Tx.Lords.Where("alliance = @0 AND id < @1", Id, Lords.FirstNpcId).Select(lord => Tx.GetPlayer(lord.Id));

    public int GetApplicationCount(Player member) => member.AllianceRank >= AllianceRank.R4 ? Applications.Count : 0;

    public int GetUnreadCount(Player member) => MemberData(member.Id).Int("unread");

    /// <summary>Sends each player in the alliance the new count on one of his badges.</summary>
    public void PushBadge(int kind, Func<Player, int> count)
    {
        foreach (var member in Players)
            Tx.Pushes.ToPlayer(member.Id, AckSysNoticeRedTip, new JsonObject
            {
                ["redTip"] = new JsonArray(new JsonObject { ["k"] = $"{kind}", ["v"] = $"{count(member)}" }),
            });
    }

    /// <summary>
    /// Posts a line in the alliance's chat with a link for sending supplies to the given lord, who doesn't get the line
    /// himself.
    /// </summary>
    public void CallForAid(LordSummary lord) => Announce(
        AidNotice, lord.Id, ("str", lord.Name), ("k", $"{lord.Place.Kingdom}"), ("x", $"{lord.Place.X}"),
        ("y", $"{lord.Place.Y}"));

    public void AnnounceLeaving(Player player) => Announce(LeavingNotice, ("str", player.Name));

    /// <summary>Posts a line in the alliance's chat with a link to a member's rally.</summary>
    public void AnnounceRally(Player leader, string rallyId) =>
        Announce(RallyNotice, ("str", leader.Name), ("str", rallyId));

    public void Post(LordSummary author, string text)
    {
        var authorAlliance = Find(Tx, author.AllianceId);
        MessageBoard.Add(new JsonObject
        {
            ["uidk"] = author.Uidk, ["name"] = author.Name, ["head"] = author.Looks.Text("head"),
            ["empireTitle"] = author.Looks.Int("titleId"),
            ["gid"] = authorAlliance is null ? "" : $"{authorAlliance.Id}", ["g_name"] = authorAlliance?.Name ?? "",
            ["g_s_name"] = authorAlliance?.Tag ?? "",
            ["time"] = Tx.Now, ["msg"] = text,
        });
        if (MessageBoard.Count > MaxMessages)
            MessageBoard.RemoveAt(0);
        // The board hides messages of blocked lords.
        foreach (var member in Players.Where(member =>
            member.Id != author.Id && !LordSummary.Of(member).HasBlocked(Tx.GetPlayer(author.Id))))
            MemberData(member.Id)["unread"] = Math.Min(MaxMessages, GetUnreadCount(member) + 1);
        PushBadge(MessageBadge, GetUnreadCount);
    }

    /// <summary>
    /// Posts a notice in the alliance's chat. Its text is in a row of the table "kelda_system_notice".
    /// </summary>
    private void Announce(string noticeId, params (string Kind, string Value)[] arguments) =>
        Announce(noticeId, except: 0, arguments);

    private void Announce(string noticeId, long except, params (string Kind, string Value)[] arguments) =>
        Tx.Pushes.ToAlliance(Id, AckSysNoticeMessage, new JsonObject
        {
            ["tpId"] = noticeId,
            ["data"] = new JsonArray(
                [.. arguments.Select(static argument => new JsonObject { [argument.Kind] = argument.Value })])
                .ToJsonString(),
        }, except);
}
