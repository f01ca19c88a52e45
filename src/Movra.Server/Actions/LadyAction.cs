using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class LadyAction : FamilyAction
{
    private const int VisitBasePrice = 10;

    private int Items => Math.Max(1, Form.Int("item_num", 0, MaxAtOnce));

    public void checkNewLady() => Change(() => Reply["newLady"] = Family.Welcome() is { } id ? new JsonArray(id) : []);

    public void FindOne() => Change(() => Reply.Merge(Family.Search()));

    public void FindAll() => Change(() => Reply["Rewards"] = Family.SearchAll());

    public void FindAddLucky() => Change(() => Family.Refill(Family.Luck, "LUCK_DAN", "luck", Items));

    public void FindRecoverTimes() => Change(() => Family.Refill(Family.Searches, "SEARCH_DAN", "search", Items));

    public void CallRecoverTimes() => Change(() => Family.Refill(Family.Calls, "LOVE_DAN", "call", Items));

    public void CallRand() => Change(() => Reply["CallIds"] = Family.VisitAny(1));

    public void CallAll() =>
        Change(() => Reply["CallIds"] = Player.FinishedLevel(Player.CastleSlot) >= Tables["kelda_rule"].Int("call_a")
            ? Family.VisitAny(Family.Calls.Left)
            : throw new RefusalException("word_funnOpen"));

    public void CallOne() => Change(() =>
    {
        var companion = Named("id");
        Player.Change("D", -(companion.Closeness + VisitBasePrice));
        companion.GrowCloser(1);
        Reply["CallIds"] = Family.Visit([companion]);
    });

    public void Give() => Change(() => Named("id").Give(Form.Id("item_id"), Form.Int("item_num", 1, int.MaxValue)));

    public void SkillAddCulture() =>
        Change(() => Named("id").Practise(Form.Id("skill_id"), Form.Int("num", 1, MaxAtOnce)));

    public void SkillUp() => Change(() => Named("id").LevelUp(Form.Id("skill_id")));

    public void resetSkill() => Change(() => Named("id").Reset(Form.Id("skill_id")));

    public void UpdateSuit() => Change(() => Named("girlId").Dress(Form.Text("suitId")));

    public void clearNewSuitCount() => Change(() => Named("girlId").Record["n_s_c"] = 0);

    public void changeSex() => Change(() => Named("id").ChangeSex());

    public void guessRose() => Change(() => Reply["guessResult"] = Family.Guess(Named("girlId"), Form.Int("num")));

    public void setGuardHero()
    {
        Family.Guard(Named("girlid"), Form.Id("heroid"));
        Reply["D4"] = Named("girlid").Record.Int("D4");
    }

    private Companion Named(string field) => Family.CompanionOf(Form.Id(field));
}
