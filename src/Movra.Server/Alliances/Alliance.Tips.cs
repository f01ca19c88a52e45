using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>What waits for a member, and the board on which anybody may write.</summary>
internal sealed partial class Alliance
{
    public const int HelpTip = 6, GiftTip = 7, JoinTip = 8, MessageTip = 9, VoteTip = 13;

    private const int MessagesKept = 50;

    private const string LeavingNotice = "6", RankNotice = "29", AidNotice = "33", RallyNotice = "34",
        TitleNotice = "35";

    public JsonArray Board => (JsonArray)(Data["board"] ??= new JsonArray());

    /// <summary>The members who aren't seeded.</summary>
    public IEnumerable<Player> Players =>
        Tx.Lords.Where("alliance = @0 AND id < @1", Id, Lords.FirstNpcId).Select(lord => Tx.PlayerOf(lord.Id));

    public int ApplicationsFor(Player member) => member.Rank >= Rank.R4 ? Applications.Count : 0;

    public int UnreadBy(Player member) => MemberData(member.Id).Int("unread");

    /// <summary>Sends each member his new red count of a kind.</summary>
    public void Tip(int kind, Func<Player, int> count)
    {
        foreach (var member in Players)
            Tx.Pushes.ToPlayer(member.Id, AckSysNoticeRedTip, new JsonObject
            {
                ["redTip"] = new JsonArray(new JsonObject { ["k"] = $"{kind}", ["v"] = $"{count(member)}" }),
            });
    }

    /// <summary>A line in the chat by which the others can send a member supplies.</summary>
    public void CallForAid(LordSummary needy) => Announce(
        AidNotice, needy.Id, ("str", needy.Name), ("k", $"{needy.Place.Kingdom}"), ("x", $"{needy.Place.X}"),
        ("y", $"{needy.Place.Y}"));

    public void AnnounceLeaving(Player player) => Announce(LeavingNotice, ("str", player.Name));

    /// <summary>A line in the chat that leads to a member's rally.</summary>
    public void AnnounceRally(Player leader, string id) => Announce(RallyNotice, ("str", leader.Name), ("str", id));

    public void Post(LordSummary author, string text)
    {
        var his = Find(Tx, author.Alliance);
        Board.Add(new JsonObject
        {
            ["uidk"] = author.Uidk, ["name"] = author.Name, ["head"] = author.Looks.Text("head"),
            ["empireTitle"] = author.Looks.Int("titleId"),
            ["gid"] = his is null ? "" : $"{his.Id}", ["g_name"] = his?.Name ?? "", ["g_s_name"] = his?.Tag ?? "",
            ["time"] = Tx.Now, ["msg"] = text,
        });
        if (Board.Count > MessagesKept)
            Board.RemoveAt(0);
        foreach (var member in Players.Where(member => member.Id != author.Id))
            MemberData(member.Id)["unread"] = Math.Min(MessagesKept, UnreadBy(member) + 1);
        Tip(MessageTip, UnreadBy);
    }

    /// <summary>Tells the members in their chat, by a row of the table "kelda_system_notice".</summary>
    private void Announce(string row, params (string Kind, string Value)[] words) => Announce(row, except: 0, words);

    private void Announce(string row, long except, params (string Kind, string Value)[] words) =>
        Tx.Pushes.ToAlliance(Id, AckSysNoticeMessage, new JsonObject
        {
            ["tpId"] = row,
            ["data"] = new JsonArray([.. words.Select(static word => new JsonObject { [word.Kind] = word.Value })])
                .ToJsonString(),
        }, except);
}
