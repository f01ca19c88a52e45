/*
 * Keeps friendships, applications and daily gifts, and tells the other lord's client about each
 * change. Apply stores an application, and Accept turns it into two mirrored rows, which
 * EndFriendship deletes together. The flag has_gift in a lord's own row says that a gift from that
 * friend is waiting for him, while the day's counters are in his ServerData under "gifts". View
 * joins both sources into the list that a client gets at login and at the start of a day.
 */
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Friendships, each with two database rows (one for each friend), and friend applications. NPCs soon accept
/// applications, and return every gift.
/// </summary>
internal sealed class Friends : Feature
{
    /// <summary>
    /// Older applications aren't deleted when they expire; the queries just skip them by their
    /// time.
    /// </summary>
    private const long ApplicationLifetime = 7 * 24 * Calendar.SecondsPerHour;
    private const string Crystal = "MAGIC_CRYSTAL";
    /// <summary>
    /// The change types that PushChange sends to a client, as text.
    /// </summary>
    private const int Applied = 1, Added = 2, GiftReceived = 3, Removed = 4, OwnApplicationEnded = 5,
        ApplicationEnded = 6;

    /// <summary>
    /// In friend_applications, player is the lord who received the application and applicant the
    /// one who sent it.
    /// </summary>
    public override string Schema => """
        CREATE TABLE IF NOT EXISTS friends (
            player INTEGER NOT NULL, friend INTEGER NOT NULL, has_gift INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, friend));
        CREATE TABLE IF NOT EXISTS friend_applications (
            player INTEGER NOT NULL, applicant INTEGER NOT NULL, time INTEGER NOT NULL, PRIMARY KEY (player, applicant));
        """;

    public static List<long> FriendsOf(Transaction tx, long player) =>
        tx.Sql.Column<long>("SELECT friend FROM friends WHERE player = @0", player);

    public static List<long> ApplicantsOf(Player player) => player.Tx.Sql.Column<long>(
        "SELECT applicant FROM friend_applications WHERE player = @0 AND time > @1", player.Id,
        player.Now - ApplicationLifetime);

    /// <summary>Returns the data that clients store as "friendList".</summary>
    public static JsonObject View(Player player)
    {
        var tx = player.Tx;
        var friends = new JsonObject();
        var applications = new JsonObject();
        var sentApplications = new JsonObject();
        foreach (var id in FriendsOf(tx, player.Id))
            friends[Player.UidkOf(id)] = CreateRecord(player, tx.Lords.Find(id)!);
        // Fetches both directions at once. A row whose applicant is the player is one he sent, and
        // gives only its time; the others are applications to him, and carry the applicant's card.
        foreach (var row in tx.Sql.All(
            "SELECT player, applicant, time FROM friend_applications WHERE @0 IN (player, applicant) AND time > @1",
            player.Id, tx.Now - ApplicationLifetime))
        {
            var (recipient, applicant, time) = ((long)row[0]!, (long)row[1]!, (long)row[2]!);
            if (applicant == player.Id)
                sentApplications[Player.UidkOf(recipient)] = time;
            else
                (applications[Player.UidkOf(applicant)] = Card(tx.Lords.Find(applicant)!))["applyTime"] = time;
        }
        return new JsonObject
        {
            ["friendList"] = friends, ["applyList"] = applications, ["applyLog"] = sentApplications,
            ["sendCount"] = player.ServerData.At("gifts.sent").Members().Count(),
            ["getCount"] = player.ServerData.Int("gifts.got"),
        };
    }

    public static JsonObject Card(LordSummary lord)
    {
        var card = lord.Card();
        (card["lord_sword"], card["kill_num"]) = (lord.Power, lord.Kills);
        return card;
    }

    /// <summary>
    /// Refuses an application to oneself or to a friend, one from a lord whose list is full, and
    /// one where either lord has blocked the other. Whether the recipient has room is only checked
    /// in Accept.
    /// </summary>
    public static void Apply(Player player, LordSummary other)
    {
        var tx = player.Tx;
        if (other.Id == player.Id || FriendsOf(tx, player.Id).Contains(other.Id))
            throw RefusalException.Impossible();
        CheckNotFull(player);
        if (other.HasBlocked(player) || LordSummary.Of(player).HasBlocked(tx.GetPlayer(other.Id)))
            throw new RefusalException("friend_refuses");
        // Applying again replaces the row, so its lifetime starts anew.
        tx.Sql.Run("INSERT OR REPLACE INTO friend_applications VALUES (@0, @1, @2)", other.Id, player.Id, tx.Now);
        PushChange(tx, other.Id, Applied, player.Id, Card(LordSummary.Of(player)));
        // An NPC has no client to answer with, so a scheduled call to AnswerFriendApplications
        // does it. It is scheduled by name, and the method must keep its Scheduled attribute.
        if (other.IsNpc)
            NpcActivities.ScheduleReaction(tx, nameof(AnswerFriendApplications), other.Id);
    }

    public static void CheckNotFull(Player player)
    {
        if (IsFull(player.Tx, player.Id))
            throw new RefusalException("msg_addFriend_tips2");
    }

    public static bool IsFull(Transaction tx, long player) =>
        FriendsOf(tx, player).Count >= tx.Tables["kelda_rule"].Int("friend_max");

    /// <summary>Makes two lords friends; returns false if one of them can't have any more friends.</summary>
    public static bool Accept(Player player, long applicant)
    {
        var tx = player.Tx;
        // Checks both lists before any change, so on false the application is still there and the
        // caller decides what becomes of it.
        if (IsFull(tx, player.Id) || IsFull(tx, applicant))
            return false;
        RemoveApplications(tx, player.Id, applicant);
        // Both rows are written in one statement, since every query looks only at a lord's own
        // side. Rows that exist already stay as they are, with their gifts.
        tx.Sql.Run("INSERT OR IGNORE INTO friends (player, friend) VALUES (@0, @1), (@1, @0)", player.Id, applicant);
        // The record is built from the applicant's point of view, because his client receives it.
        PushChange(tx, applicant, Added, player.Id, CreateRecord(tx.GetPlayer(applicant), LordSummary.Of(player)));
        return true;
    }

    /// <summary>
    /// Deletes the applications of two lords to each other, and informs the lord with the id <paramref name="other"/>.
    /// </summary>
    public static void RemoveApplications(Transaction tx, long player, long other)
    {
        const string Sql = "DELETE FROM friend_applications WHERE player = @0 AND applicant = @1";
        // The two deletions cover the two directions. If lord 5 turns down lord 9, the call with
        // (5, 9) deletes 9's application here, and 9 hears that his own has ended. The second
        // deletion would end one from 5 to 9. Nothing is pushed if no row was deleted.
        if (tx.Sql.Run(Sql, player, other) > 0)
            PushChange(tx, other, OwnApplicationEnded, player);
        if (tx.Sql.Run(Sql, other, player) > 0)
            PushChange(tx, other, ApplicationEnded, player);
    }

    public static void EndFriendship(Player player, LordSummary other)
    {
        // Also clears open applications between the two, even if they aren't friends. The push
        // below is only sent if a friendship was really deleted.
        RemoveApplications(player.Tx, player.Id, other.Id);
        if (player.Tx.Sql.Run("DELETE FROM friends WHERE (player, friend) IN (VALUES (@0, @1), (@1, @0))", player.Id,
            other.Id) > 0)
            PushChange(player.Tx, other.Id, Removed, player.Id);
    }

    /// <summary>
    /// Sends a friend a gift. Returns false if the player can't send any more today, has already sent this lord one
    /// today, or isn't his friend.
    /// </summary>
    public static bool SendGift(Player player, long friend)
    {
        var tx = player.Tx;
        var sent = player.ServerData.GetOrAdd("gifts.sent");
        // SetGift has to come last, because it is the check that writes. It fails if the friend
        // has no row for this player, which is how lords who aren't friends are refused.
        if (sent.Count >= player.Tables["kelda_rule"].Int("love_sent") || sent.ContainsKey($"{friend}")
            || !SetGift(tx, friend, player.Id, true))
            return false;
        sent[$"{friend}"] = 1;
        PushChange(tx, friend, GiftReceived, player.Id);
        // The NPC's return gift is set at once in the player's own row. It doesn't count towards
        // what the player has sent.
        if (friend >= Lords.FirstNpcId)
            SetGift(tx, player.Id, friend, true);
        return true;
    }

    /// <summary>
    /// Claims the gift that a friend has sent. Returns false if the player can't claim any more today, or if there is
    /// no gift.
    /// </summary>
    public static bool TakeGift(Player player, long friend)
    {
        var rules = player.Tables["kelda_rule"];
        var taken = player.ServerData.Int("gifts.got");
        if (taken >= rules.Int("love_got") || !HasGift(player, friend))
            return false;
        // Clearing the flag before paying out means that a gift can be claimed once. The flag
        // holds a single gift, so a new one doesn't add to one still unclaimed.
        SetGift(player.Tx, player.Id, friend, false);
        player.ServerData.Set("gifts.got", taken + 1);
        player.ChangeGoods("SHIP", rules.Int("love_points"));
        // Uses the count from before this gift. If love_crystals were 3, the gifts claimed at
        // counts 0, 1 and 2 would bring a crystal and the fourth none, which agrees with the
        // minimum in GiftCrystals.
        if (taken < rules.Int("love_crystals"))
            player.ChangeGoods(Crystal, 1);
        return true;
    }

    /// <summary>
    /// Returns the crystals from today's gifts. Only the first gifts of a day contain one. The diamond forge turns
    /// crystals into diamonds.
    /// </summary>
    public static JsonObject GiftCrystals(Player player) =>
        new() { ["id"] = Crystal,
            ["num"] = Math.Min(player.ServerData.Int("gifts.got"), player.Tables["kelda_rule"].Int("love_crystals")) };

    public override void StartDay(Player player)
    {
        // Resets the sent and claimed gifts before the view is built, so that the client sees the
        // new day's counts. Unclaimed gifts are in the table and outlast the day.
        player.ServerData.Remove("gifts");
        player.PushProperty("friendList", View(player));
    }

    public override void AddLoginData(Player player, JsonObject data) => data["friendList"] = View(player);

    [Scheduled]
    private static void AnswerFriendApplications(Transaction tx, string id)
    {
        var lord = tx.GetPlayer(Player.IdOf(id));
        // Accept fails when either list is full; the application is then removed, so none of those
        // handled here stays open. The ids were read into a list beforehand, so deleting rows
        // doesn't disturb the loop.
        foreach (var applicant in ApplicantsOf(lord).Where(applicant => !Accept(lord, applicant)))
            RemoveApplications(tx, lord.Id, applicant);
    }

    private static bool HasGift(Player player, long friend) =>
        player.Tx.Sql.Value<long>(
            "SELECT has_gift FROM friends WHERE player = @0 AND friend = @1", player.Id, friend) == 1;

    /// <summary>
    /// Returns whether the row exists, not whether the flag changed.
    /// </summary>
    private static bool SetGift(Transaction tx, long player, long friend, bool hasGift) =>
        tx.Sql.Run(
            "UPDATE friends SET has_gift = @2 WHERE player = @0 AND friend = @1", player, friend, hasGift) > 0;

    /// <summary>
    /// Describes a friend as the viewer sees him: canSend falls from 1 to 0 once the viewer has
    /// sent him today's gift. It ignores the daily limit, for which the client gets sendCount.
    /// </summary>
    private static JsonObject CreateRecord(Player viewer, LordSummary friend)
    {
        var record = Card(friend);
        var lords = viewer.Tx.Lords;
        (record["online"], record["last_login_time"]) = (lords.IsOnline(friend) ? 1 : 0, lords.LastSeen(friend));
        (record["canSend"], record["canGet"]) =
            (1 - viewer.ServerData.Int($"gifts.sent.{friend.Id}"), HasGift(viewer, friend.Id) ? 1 : 0);
        return record;
    }

    private static void PushChange(Transaction tx, long player, int type, long otherId, JsonObject? record = null) =>
        tx.Pushes.ToPlayer(
            player, AckAddFriendInfo,
            new JsonObject { ["uidk"] = Player.UidkOf(otherId), ["type"] = $"{type}",
                ["json"] = record?.ToJsonString() });
}
