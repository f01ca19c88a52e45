using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class OffspringAction : FamilyAction
{
    private const int Children = 1, SingleKnights = 2, MarriedKnights = 3;
    private const int BedsForAll = 5;

    private Child Child => Family.ChildOf(Form.Id("OffspringId"));

    private Child Spouse => Marriages.Spouse(Tx, Form.Id("OffspringId"));

    public void OffspringList() => Reply.Merge(Family.Info);

    public void Naming() => Change(() => Child.Name(Form.Text("OffspringName")));

    public void addBedNum() => Change(Family.BuyBed);

    public void Train() => Change(Child.Learn);

    /// <summary>Everybody of one list takes all the lessons that he has.</summary>
    public void TrainAll() => Change(() =>
    {
        var list = Form.Int("type", Children, MarriedKnights);
        if (list == Children && Family.Info.Int("BedCount") < BedsForAll)
            throw new RefusalException("child_all_locked");
        foreach (var child in Family.Children)
        {
            var own = !child.IsKnight ? Children : child.Status == Child.Married ? MarriedKnights : SingleKnights;
            while (own == list && child.CanLearn && child.Lessons.Left > 0)
                child.Learn();
        }
    });

    public void RecoverNum() => Change(() => Refill(Child, Form.Int("item_num", 1, MaxAtOnce)));

    public void RecoverAll() => Change(() =>
    {
        foreach (var id in (Form.Tree("children") as JsonArray ?? throw RefusalException.Impossible())
            .Select(id => $"{id}").Distinct())
            Refill(Family.ChildOf(id), 1);
    });

    public void Seal() => Change(Child.Seal);

    public void WholePropose() => Change(() => Marriages.Propose(Child, Marriages.Everybody, Form.Id("itemType")));

    public void Propose() => Change(() => Marriages.Propose(
        Child, Player.IdOf(Form.Id("fuidk")) is > 0 and var lord ? lord : throw RefusalException.Impossible(),
        Form.Id("itemType")));

    public void ProposeCancel() => Change(() => Marriages.Withdraw(Child));

    public void WholeMarriageView() => Reply.Merge(Marriages.Market(Child, isRefreshed: false));

    public void RefreshMarriage() => Reply.Merge(Marriages.Market(Child, isRefreshed: true));

    public void MarriageList() => Reply["MarriageList"] = new JsonArray([.. Marriages.ProposalsTo(Tx, Player.Id)]);

    public void MarriageReject()
    {
        Marriages.Reject(Player, Form.Id("OffspringId"));
        MarriageList();
    }

    public void Marriage() =>
        Change(() =>
            Marriages.Marry(Family.ChildOf(Form.Id("myOffspringId")), Form.Id("fOffspringId"), Form.Id("itemType")));

    public void CleanMarriageShow() => Change(() =>
    {
        foreach (var id in Form.Text("OffspringIdList").Split(','))
            Family.ChildOf(id).Record["MarriageShow"] = 0;
    });

    public void divorce() => Change(() => Marriages.Divorce(Child));

    public void weddingView() => Reply.Merge(Marriages.WeddingView(Spouse, Player));

    public void blessing()
    {
        Marriages.Bless(Spouse, Player);
        weddingView();
    }

    public void getBlessingReward()
    {
        Marriages.TakeBlessingGift(Child, Form.Int("id", 1, MaxAtOnce));
        CurrenciesAsItems = true;
        weddingView();
    }

    private void Refill(Child child, int items) => Family.Refill(child.Lessons, "TRAIN_DAN", "train_time", items);
}
