using System.Text.Json.Nodes;

namespace Movra.Server;

// Friends. Every reply but that of a search is the whole of the player's friend data.
internal sealed partial class FriendAction
{
    private LordSummary Other => Tx.Lords.Find(Player.IdOf(Form.Id("fuidk"))) ?? throw RefusalException.Impossible();

    public void friendList() => Reply.Merge(Friends.View(Player));

    public void searchFriend()
    {
        var applied = Friends.View(Player).GetOrAdd("applyLog");
        var found = Tx.Lords.Where(
            "instr(lower(name), lower(@0)) > 0 ORDER BY length(name), id LIMIT 20", Form.Text("name"));
        Reply["result"] = new JsonArray([.. found.Select(lord =>
        {
            var card = Friends.Card(lord);
            card["isApply"] = applied.ContainsKey(lord.Uidk) ? 1 : 0;
            return card;
        })]);
    }

    public void friendApply() => Answer(() => Friends.Apply(Player, Other));

    public void agreeApply() => Answer(() =>
    {
        Demand(Friends.ApplicantsOf(Player).Contains(Other.Id), "friend_application_gone");
        Friends.CheckRoom(Player);
        Demand(Friends.Accept(Player, Other.Id), "friend_other_full");
    });

    /// <summary>Names the applicants whose own lists are full.</summary>
    public void agreeAllApply() => Answer(() =>
    {
        Friends.CheckRoom(Player);
        Reply["maxFriendList"] = new JsonArray(
            [.. Friends.ApplicantsOf(Player).Where(id => !Friends.Accept(Player, id) && Friends.IsFull(Tx, id))
                .Select(id => (JsonNode)Player.UidkOf(id))]);
    });

    public void ignoreApply() => Answer(() => Friends.EndApplications(Tx, Player.Id, Other.Id));

    public void ignoreAllApply() =>
        Answer(() => Friends.ApplicantsOf(Player).ForEach(id => Friends.EndApplications(Tx, Player.Id, id)));

    public void sendFriendGift() => Answer(() => Demand(Friends.SendGift(Player, Other.Id), "msg_DF_gift_tips_1"));

    public void getFriendGift() => Answer(() => Demand(Friends.TakeGift(Player, Other.Id), "word_DailyLimit"));

    public void getAndSendGift() => Answer(() => Friends.Of(Tx, Player.Id).ForEach(friend =>
    {
        Friends.SendGift(Player, friend);
        Friends.TakeGift(Player, friend);
    }));

    public void delFriend() => Answer(() => Friends.Part(Player, Other));

    private static void Demand(bool isMet, string code)
    {
        if (!isMet)
            throw new RefusalException(code);
    }

    private void Answer(Action change)
    {
        change();
        friendList();
    }
}
