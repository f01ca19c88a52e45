/*
 * Lets the player choose how many universal stones to turn into one hero's soul stones. Show opens
 * the dialog only if the function is unlocked. OnShow then takes both stone ids from the arguments
 * and the hero, and preselects a number. ShowStones fills in the counts from those stored ids, and
 * runs again when the bag changes.
 */
namespace Movra.Game;

/// <summary>Exchanges universal stones for the soul stones of one hero.</summary>
public class UIExchangeHeroStone : HeroScreen
{
    private string m_universalStoneId = "";
    private string m_stoneId = "";

    public UIExchangeHeroStone() => modal = MODAL_TYPE.MODAL;

    private XNumSelectProcessBar m_selectNumBar => xWidget<XNumSelectProcessBar>("NumSelectBar");

    /// <param name="stone_id">The id of the universal stone.</param>
    public static void Show(string stone_id, string hero_id)
    {
        if (HeroController.CheckHeroSFunctionIsUnlock(out var tip))
            UIMgr.instance.ShowUI("ExchangeHeroStoneUI", JsonTree.Create("id", hero_id, "stone_id", stone_id));
        else
            ShowMessage(tip!);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Player.FireEvent(CommonEventName.Show_Hero_Part, JsonTree.Create("isShow", false, "type", 1));
        var id = e.ps.GetString("id");
        // A hero that the player doesn't own has no stored data, so a copy of its row supplies the
        // soul stone. Quality and star count as 1 where the row has none.
        var hero = Heroes.GetHeroByID(id) ?? HeroController.GetHeroCfgCopy(id);
        (m_universalStoneId, m_stoneId) = (e.ps.GetString("stone_id"), hero.GetString("soulstone"));
        SetText("Desc", Text("exchange_Hstone_tips1", NameOf(m_universalStoneId)));

        // Preselects the number of stones that the hero's next star still needs. Preselects 1 if none are missing, or
        // if the player has too few.
        var held = Items.GetItemCount(m_universalStoneId);
        // If the next star costs 20 and the player has 12 soul stones, 8 are missing: holding 10
        // universal stones preselects 8, holding 5 preselects 1. With 25 soul stones the result is
        // -5, which also preselects 1.
        var missing = HeroController.GetStoneCost(id, hero.GetInt("quality", 1), hero.GetInt("star", 1) + 1)
            - Items.GetItemCount(m_stoneId);
        m_selectNumBar.SetNum(held, XNumSelectProcessBar.NumDisplayFormat.Num_MaxNum);
        m_selectNumBar.SetNum(missing > 0 && held >= missing ? missing : 1);
        ShowStones();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // Reverts the hiding that OnShow asked for. The actor can be null by now, and then there
        // is nobody to notify.
        GlobalManager.main_actor?.FireEvent(CommonEventName.Show_Hero_Part, JsonTree.Create("isShow", true));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(ShowStones, BagPath);
        xButton("EnterBtn")
            .SetListener(() => Heroes.HerosExchang(m_universalStoneId, m_selectNumBar.curNum, m_stoneId, _ =>
        {
            Player.FireEvent(CommonEventName.Change_Item_HEROS, JsonTree.Empty);
            CloseUI();
        }, true));
    }

    private static string NameOf(string item) => Text(ConfigManager.GetConfig("item", item)?.GetString("name") ?? "");

    private void ShowStones()
    {
        var held = Items.GetItemCount(m_universalStoneId);
        ShowStone("FromVb", m_universalStoneId);
        ShowStone("TargetVb", m_stoneId);
        // The limit follows the bag. With no universal stones left, the slider's touch areas are
        // disabled too.
        m_selectNumBar.SetMax(held);
        foreach (var area in xSubObject("slider").GetComponentsInChildren<TouchArea>())
            area.Enabled = held > 0;
    }

    private void ShowStone(string box, string item)
    {
        xWidget<XZubViewBox>(box).SetItem(item, Items.GetItemCount(item), true, true);
        xLabel(box + "/Name").Text = NameOf(item);
    }
}
