using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Handles requests about companions. In the names of these actions, "Find" is a search in the street for companions
/// and townspeople, "Call" is a visit to companions, and "Culture" is training.
/// </summary>
internal sealed class LadyAction : FamilyAction
{
    private const int VisitBasePrice = 10;

    private int ItemCount => Math.Max(1, Form.Int("item_num", 0, MaxCount));

    public void checkNewLady() =>
        ChangeAndReply(() => Reply["newLady"] = Family.AddNextCompanion() is { } id ? new JsonArray(id) : []);

    public void FindOne() => ChangeAndReply(() => Reply.Merge(Family.Search()));

    public void FindAll() => ChangeAndReply(() => Reply["Rewards"] = Family.SearchAll());

    public void FindAddLucky() => ChangeAndReply(() => Family.Refill(Family.Luck, "LUCK_DAN", "luck", ItemCount));

    public void FindRecoverTimes() =>
        ChangeAndReply(() => Family.Refill(Family.Searches, "SEARCH_DAN", "search", ItemCount));

    public void CallRecoverTimes() =>
        ChangeAndReply(() => Family.Refill(Family.RandomVisits, "LOVE_DAN", "call", ItemCount));

    public void CallRand() => ChangeAndReply(() => Reply["CallIds"] = Family.VisitRandom(1));

    public void CallAll() =>
        ChangeAndReply(() =>
            Reply["CallIds"] = Player.FinishedLevel(Player.CastleSlot) >= Tables["kelda_rule"].Int("call_a")
            ? Family.VisitRandom(Family.RandomVisits.Left)
            : throw new RefusalException("word_funnOpen"));

    public void CallOne() => ChangeAndReply(() =>
    {
        var companion = RequestedCompanion("id");
        Player.ChangeGoods("D", -(companion.Closeness + VisitBasePrice));
        companion.AddCloseness(1);
        Reply["CallIds"] = Family.Visit([companion]);
    });

    public void Give() =>
        ChangeAndReply(() =>
            RequestedCompanion("id").GiveItems(Form.Id("item_id"), Form.Int("item_num", 1, int.MaxValue)));

    public void SkillAddCulture() =>
        ChangeAndReply(() => RequestedCompanion("id").TrainSkill(Form.Id("skill_id"), Form.Int("num", 1, MaxCount)));

    public void SkillUp() => ChangeAndReply(() => RequestedCompanion("id").LevelUpSkill(Form.Id("skill_id")));

    public void resetSkill() => ChangeAndReply(() => RequestedCompanion("id").ResetSkill(Form.Id("skill_id")));

    public void UpdateSuit() => ChangeAndReply(() => RequestedCompanion("girlId").Dress(Form.Text("suitId")));

    public void clearNewSuitCount() => ChangeAndReply(() => RequestedCompanion("girlId").Record["n_s_c"] = 0);

    public void changeSex() => ChangeAndReply(() => RequestedCompanion("id").ChangeSex());

    public void guessRose() =>
        ChangeAndReply(() => Reply["guessResult"] = Family.PlayCups(RequestedCompanion("girlId"), Form.Int("num")));

    public void setGuardHero()
    {
        Family.SetGuard(RequestedCompanion("girlid"), Form.Id("heroid"));
        Reply["D4"] = RequestedCompanion("girlid").Record.Int("D4");
    }

    private Companion RequestedCompanion(string field) => Family.GetJoinedCompanion(Form.Id(field));
}
