namespace Movra.Game;

/// <summary>Lists all military ranks with the additional soldiers they give, and marks the hero's own rank.</summary>
public class UIHeroMilitaryRank : HeroDialog
{
    public static void Show(string heroId) =>
        UIMgr.instance.ShowUI("HeroMilitaryRankUI", JsonTree.Create("heroId", heroId));

    protected override void Draw()
    {
        var heroRank = Heroes.GetHeroServerDataByID(Args.GetString("heroId"))?.GetInt("military_lv") ?? 1;
        List("list").Fill(Enumerable.Range(1, HeroController.MAX_MILITARY_LV), (row, rank) =>
        {
            row.GetComponent<Sprite>().SetSpriteName(rank == heroRank ? "select_bg" : "default_bg");
            row.GetWidget<Sprite>("Icon").SetSpriteName("RK" + rank);
            row.SetText("Name", XColorTable.GetHeroMilitaryLvToColor(rank) + Text("rank_name_RK" + rank));
            var extraSoldiers = Row("hero_military_quality", $"{rank}").GetInt("extra_soldier_num");
            row.SetText("Extra", $"{Green}{Text("army_limit")} +{extraSoldiers:N0}[-]");
        });
    }
}
