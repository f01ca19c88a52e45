/*
 * Handles searching for lords, applying for friendship, answering applications, exchanging gifts
 * and ending friendships. The rules and the stored data are in Friends; the methods here find the
 * lord named in the form, call Friends and turn a false result into a refusal. Changes run through
 * ChangeAndReply, which sends the refreshed friend data afterwards.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

// Friends, applications and gifts. Every reply except that of a search contains all of the player's friend data.
internal sealed partial class FriendAction
{
    /// <summary>
    /// Looks the lord up again at each use and refuses the request if none is found, so callers
    /// never see null.
    /// </summary>
    private LordSummary RequestedLord =>
        Tx.Lords.Find(Player.IdOf(Form.Id("fuidk"))) ?? throw RefusalException.Impossible();

    public void friendList() => Reply.Merge(Friends.View(Player));

    public void searchFriend()
    {
        var applied = Friends.View(Player).GetOrAdd("applyLog");
        // Shorter names come first, so a full match precedes names that merely contain the text:
        // "ann" lists "Ann" before "Joanna". The ID settles ties.
        var found = Tx.Lords.Where(
            "instr(lower(name), lower(@0)) > 0 ORDER BY length(name), id LIMIT 20", Form.Text("name"));
        Reply["result"] = new JsonArray([.. found.Select(lord =>
        {
            var card = Friends.Card(lord);
            card["isApply"] = applied.ContainsKey(lord.Uidk) ? 1 : 0;
            return card;
        })]);
    }

    public void friendApply() => ChangeAndReply(() => Friends.Apply(Player, RequestedLord));

    public void agreeApply() => ChangeAndReply(() =>
    {
        Require(Friends.ApplicantsOf(Player).Contains(RequestedLord.Id), "friend_application_gone");
        // Checked before Accept, so that a false result from Accept can be reported as the other
        // lord's list being full.
        Friends.CheckNotFull(Player);
        Require(Friends.Accept(Player, RequestedLord.Id), "friend_other_full");
    });

    /// <summary>
    /// Accepts all applications. The reply lists the applicants who can't be accepted because their own friend lists
    /// are full.
    /// </summary>
    public void agreeAllApply() => ChangeAndReply(() =>
    {
        Friends.CheckNotFull(Player);
        // The filter does the accepting: Accept runs for each applicant as the array is built.
        // IsFull is asked only after a failure, so applicants who fail for another reason aren't
        // listed.
        Reply["maxFriendList"] = new JsonArray(
            [.. Friends.ApplicantsOf(Player).Where(id => !Friends.Accept(Player, id) && Friends.IsFull(Tx, id))
                .Select(id => (JsonNode)Player.UidkOf(id))]);
    });

    public void ignoreApply() => ChangeAndReply(() => Friends.RemoveApplications(Tx, Player.Id, RequestedLord.Id));

    public void ignoreAllApply() =>
        ChangeAndReply(() => Friends.ApplicantsOf(Player).ForEach(id => Friends.RemoveApplications(Tx, Player.Id, id)));

    public void sendFriendGift() =>
        ChangeAndReply(() => Require(Friends.SendGift(Player, RequestedLord.Id), "msg_DF_gift_tips_1"));

    public void getFriendGift() =>
        ChangeAndReply(() => Require(Friends.TakeGift(Player, RequestedLord.Id), "word_DailyLimit"));

    /// <summary>
    /// Ignores the results of both calls, unlike the methods for a single friend, so one gift that
    /// can't be sent or taken doesn't stop the rest.
    /// </summary>
    public void getAndSendGift() => ChangeAndReply(() => Friends.FriendsOf(Tx, Player.Id).ForEach(friend =>
    {
        Friends.SendGift(Player, friend);
        Friends.TakeGift(Player, friend);
    }));

    public void delFriend() => ChangeAndReply(() => Friends.EndFriendship(Player, RequestedLord));

    private static void Require(bool isMet, string errorCode)
    {
        if (!isMet)
            throw new RefusalException(errorCode);
    }

    /// <summary>
    /// Runs the change first, so that the friend data in the reply already includes it. If the
    /// change throws, no friend data is added.
    /// </summary>
    private void ChangeAndReply(Action change)
    {
        change();
        friendList();
    }
}
