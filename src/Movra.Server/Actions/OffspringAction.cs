using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class OffspringAction : FamilyAction
{
    private const int Children = 1, SingleKnights = 2, MarriedKnights = 3;
    private const int BedsForTrainAll = 5;

    private Child RequestedChild => Family.GetChild(Form.Id("OffspringId"));

    private Child MarriedChild => Marriages.RequireMarried(Tx, Form.Id("OffspringId"));

    public void OffspringList() => Reply.Merge(Family.Info);

    public void Naming() => ChangeAndReply(() => RequestedChild.GiveName(Form.Text("OffspringName")));

    public void addBedNum() => ChangeAndReply(Family.BuyBed);

    public void Train() => ChangeAndReply(RequestedChild.Learn);

    /// <summary>
    /// Uses up the remaining lessons of all children, of all single knights or of all married knights.
    /// </summary>
    public void TrainAll() => ChangeAndReply(() =>
    {
        var requestedList = Form.Int("type", Children, MarriedKnights);
        if (requestedList == Children && Family.Info.Int("BedCount") < BedsForTrainAll)
            throw new RefusalException("child_all_locked");
        foreach (var child in Family.Children)
        {
            var childList = !child.IsKnight ? Children
                : child.Status == Child.Married ? MarriedKnights : SingleKnights;
            while (childList == requestedList && child.CanLearn && child.Lessons.Left > 0)
                child.Learn();
        }
    });

    public void RecoverNum() => ChangeAndReply(() => Refill(RequestedChild, Form.Int("item_num", 1, MaxCount)));

    public void RecoverAll() => ChangeAndReply(() =>
    {
        foreach (var id in (Form.Tree("children") as JsonArray ?? throw RefusalException.Impossible())
            .Select(id => $"{id}").Distinct())
            Refill(Family.GetChild(id), 1);
    });

    /// <summary>Makes a child that has reached its highest level a knight.</summary>
    public void Seal() => ChangeAndReply(RequestedChild.GrantTitle);

    public void WholePropose() =>
        ChangeAndReply(() => Marriages.Propose(RequestedChild, Marriages.Everybody, Form.Id("itemType")));

    public void Propose() => ChangeAndReply(() => Marriages.Propose(
        RequestedChild, Player.IdOf(Form.Id("fuidk")) is > 0 and var lord ? lord : throw RefusalException.Impossible(),
        Form.Id("itemType")));

    public void ProposeCancel() => ChangeAndReply(() => Marriages.Withdraw(RequestedChild));

    public void WholeMarriageView() => Reply.Merge(Marriages.OpenMarket(RequestedChild, buysNewMatches: false));

    public void RefreshMarriage() => Reply.Merge(Marriages.OpenMarket(RequestedChild, buysNewMatches: true));

    public void MarriageList()
    {
        Reply["MarriageList"] = new JsonArray([.. Marriages.ProposalsTo(Tx, Player.Id)]);
        // Some proposals may have expired since the last push.
        Marriages.PushProposalCount(Tx, Player.Id);
    }

    public void MarriageReject()
    {
        Marriages.Reject(Player, Form.Id("OffspringId"));
        MarriageList();
    }

    public void Marriage() =>
        ChangeAndReply(() =>
            Marriages.Marry(Family.GetChild(Form.Id("myOffspringId")), Form.Id("fOffspringId"), Form.Id("itemType")));

    public void CleanMarriageShow() => ChangeAndReply(() =>
    {
        foreach (var id in Form.Text("OffspringIdList").Split(','))
            Family.GetChild(id).Record["MarriageShow"] = 0;
    });

    public void divorce()
    {
        ListsCurrenciesAsItems = true;
        ChangeAndReply(() => Marriages.Divorce(RequestedChild));
    }

    public void weddingView() => Reply.Merge(Marriages.WeddingView(MarriedChild, Player));

    public void blessing()
    {
        Marriages.Bless(MarriedChild, Player);
        weddingView();
    }

    public void getBlessingReward()
    {
        Marriages.TakeBlessingGift(RequestedChild, Form.Int("id", 1, MaxCount));
        ListsCurrenciesAsItems = true;
        weddingView();
    }

    private void Refill(Child child, int items) => Family.Refill(child.Lessons, "TRAIN_DAN", "train_time", items);
}
