namespace Movra.Game;

/// <summary>Tells the player that a hero they already own was converted into soul stones.</summary>
public class UILotteryHeroToStone : HeroScreen
{
    private const string Screen = "LotteryHeroToStoneUI";

    /// <param name="stones">The item id of the soul stones as "id", and their number as "num".</param>
    public static void Show(JsonTree stones) => UIMgr.instance.ShowUI(Screen, JsonTree.Create("heroCfg", stones));

    /// <param name="reward">A reward with the hero's id as "hero_idu". The first entry of "reward_list" is the number
    /// of soul stones.</param>
    public static void ShowUseStone(JsonTree reward) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("heroCfg", reward, "isUseStone", true));

    public static void Show(string heroID, int heroStoneNum) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("heroID", heroID, "num", heroStoneNum));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var reward = e.ps.GetSubJsonTree("heroCfg") ?? JsonTree.Empty;
        var (hero, count) = e.ps.GetBool("isUseStone")
            ? (reward.GetString("hero_idu"), reward.GetSubJsonTree("reward_list")?.ToIntList().FirstOrDefault() ?? 0)
            : (e.ps.GetString("heroID"), e.ps.GetInt("num"));
        var (item, itemCount) = hero.Length == 0 ? (reward.GetString("id"), reward.GetInt("num")) : (hero + "S", count);
        xWidget<XZubViewBox>("vb").SetItem(item, itemCount, true, true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("SureBtn").SetListener(CloseUI);
    }
}
