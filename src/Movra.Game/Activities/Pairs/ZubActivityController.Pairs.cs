/*
 * Sends the requests of the pairs game and answers questions about its board. Each reply replaces
 * the tree at PairViewPath, and the query methods read that tree, so they reflect the latest
 * reply. In it, show holds one number per card position, 0 for a card without a visible face and
 * otherwise the key of its pair, while hasOpenIndex lists positions.
 */
namespace Movra.Game;

// The pairs game: its requests and its cards.
public partial class ZubActivityController
{
    private const string PairViewPath = ThemeDataPath + "29.view";

    private List<int> ShownCards => GetStored(PairViewPath).GetIntList("show");

    public void ReqPairMatchActionview(XUIEventCallback? cb) =>
        Send("PairMatchAction.view", new JsonTree(), ToCallback(cb), reply =>
        {
            // Unlike the other replies, this one is kept in a second place too, which is why the
            // request doesn't go through SendPairsRequest.
            SetStored("PairMatchData", reply);
            Store.SetSubJsonTree(PairViewPath, reply);
        });

    public void ReqSelectChallenger(string target, XUIEventCallback? cb) =>
        SendPairsRequest("PairMatchAction.selectChallenger", JsonTree.Create("targetObj", target), cb);

    public void ReqPairMatchActionStart(XUIEventCallback? cb) =>
        SendPairsRequest("PairMatchAction.start", new JsonTree(), cb);

    public void ReqPairMatchActionOpenCard(int index, XUIEventCallback? cb, Action? failed = null) =>
        SendPairsRequest("PairMatchAction.openCard", JsonTree.Create("index", index), cb, failed);

    public void ReqPairMatchActionReset(XUIEventCallback? cb) =>
        SendPairsRequest("PairMatchAction.reset", new JsonTree(), cb);

    public JsonTree? GetPairMatchData() => Store.GetSubJsonTree(PairViewPath);

    public bool HasBeenOpenedByIndex(int index) => GetStored(PairViewPath).GetIntList("hasOpenIndex").Contains(index);

    /// <summary>Returns the number of cards that lie face up.</summary>
    public int GetShowCount() => ShownCards.Count(static card => card > 0);

    /// <summary>
    /// A pair is found when two positions both show its key and are listed in hasOpenIndex. With
    /// show 7, 0, 7 and hasOpenIndex 0, 2, key "7" gives two matches and true; with hasOpenIndex 0
    /// alone it gives one and false.
    /// </summary>
    public bool HasRewardBeenAwarded(string key) =>
        ShownCards.Index().Count(card => $"{card.Item}" == key && HasBeenOpenedByIndex(card.Index)) >= 2;

    /// <summary>Returns the positions of the face-up cards whose partners are still face down.</summary>
    public List<int> GetLastOpenedIndex() =>
        [.. ShownCards.Index().Where(static card => card.Item != 0).GroupBy(static card => card.Item)
            .Where(static group => group.Count() == 1).Select(static group => group.First().Index)];

    private void SendPairsRequest(string method, JsonTree form, XUIEventCallback? cb, Action? failed = null) =>
        Send(method, form, ToCallback(cb), reply => Store.SetSubJsonTree(PairViewPath, reply), failed);
}
