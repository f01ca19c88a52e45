namespace Movra.Game;

/// <summary>
/// Resets a hero to level 1 for diamonds, and returns the hero's equipment and everything that was spent on levels.
/// </summary>
public class UIHeroReset : HeroScreen
{
    private const string ScreenName = "HeroResetUI";

    private List<JsonTree> m_heroes = [];
    private JsonTree? m_selected;

    private static int Price => ConfigManager.GetConfig("kelda_rule")?.GetInt("hero_reset_cost") ?? 0;

    private XList HeroList => xWidget<XList>("xlist_hero");

    public static void Show() => UIMgr.instance.ShowUI(ScreenName);

    /// <summary>Returns the items that the player gets back when the hero is reset.</summary>
    public static List<(string Id, int Count)> CreateItemListData(JsonTree hero)
    {
        var spent = HeroController.GetHeroLvUpCondition(0, hero.GetInt("lv"));
        var items = Enumerable.Range(1, HeroController.MedalSlot)
            .Select(slot => HeroController.GetHeroEquip(hero, slot))
            .OfType<JsonTree>().Select(static piece => (piece.GetString("id"), 1))
            .Concat([("HEP", spent.Exp), ("M", spent.Money)]).ToList();
        if (spent.Dust >= 1)
            items.Add(("H_DUST", spent.Dust));
        return items;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateHeroList();
        Select(m_heroes.LastOrDefault());
        if (HeroList.LastOrDefault() is { } last)
            HeroList.Object.GetComponentInParent<ScrollView>()!.SetSceneObjectOnView(last.Object, true);
        TriggerGuide("EnterView", ScreenName);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        TriggerGuide("ExitView", ScreenName);
    }

    public void ResetView()
    {
        UpdateHeroList();
        Select(null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(OnHeroesChanged, "heroView.had");
        SetText("btn_reset_label", Price);
        xButton("btn_reset").SetListener(AskToReset);
        xButton("btn_tips").SetListener(
            static () => UIRule.Show(RULE_TYPE.COMMON, Text("hero_reset_rule1"), "word_ruleDescription"));
        foreach (var button in (ReadOnlySpan<string>)["btn_reset", "Close"])
            GuideActionManager.AddClickRect(button, xSubObject(button));
    }

    /// <summary>
    /// Lists the heroes that can be reset. Leaves out heroes in the magic door, because their level is only raised
    /// temporarily.
    /// </summary>
    private void UpdateHeroList()
    {
        m_heroes = [.. Heroes.GetOwnHeros(static hero => hero.GetInt("lv") >= 2 && hero.GetInt("old_lv") == 0)
            .OrderByDescending(HeroController.GetHeroSortValue)];
        xLabel("label_reset_count").Text = $"{Text("hero_reset_num")}{m_heroes.Count}/{Heroes.ownHerosCount}";
        HeroList.Refill(m_heroes, (cell, hero) =>
        {
            cell.Name = hero.GetString("id");
            cell.Need<XHeroHead>().SetHead(hero);
            cell.SetListener(() => Select(ReferenceEquals(hero, m_selected) ? null : hero));
        });
    }

    private void OnHeroesChanged()
    {
        var chosen = m_selected?.GetString("id");
        UpdateHeroList();
        Select(m_heroes.Find(hero => hero.GetString("id") == chosen));
    }

    private void Select(JsonTree? hero)
    {
        m_selected = hero;
        foreach (var cell in HeroList)
            cell.Object.Need<XHeroHead>().SetTick(cell.Object.Name == hero?.GetString("id"));
        xLabel("label_noselect_tip").Text = Text(m_heroes.Count == 0 ? "hero_reset_none" : "msg_choose_hero");
        xSubObject("label_noselect_tip").SetActive(hero is null);
        xSubObject("SubPanelItems").SetActive(hero is not null);
        xSubObject("btn_reset").SetActive(hero is not null);
        if (hero is null)
            return;
        var resetHero = HeroController.GetHeroProp(hero);
        resetHero["lv"] = 1;
        xWidget<XHeroHead>("SubPanelItems/heroHead").SetHead(resetHero);
        xWidget<XList>("xlist_item").Refill(CreateItemListData(hero), static (cell, item) =>
        {
            var box = cell.Need<XZubViewBox>();
            box.showTip = false;
            box.SetItem(item.Id, item.Count, true, true);
        });
    }

    private void AskToReset()
    {
        if (m_selected?.GetString("id") is not { } id)
        {
            ShowMessage("msg_choose_hero");
            return;
        }
        Player.Need<ZubShopController>().UseDiamond(Price, () => Heroes.reqResetHeroLv(id, reply =>
        {
            UIMgr.instance.PlaySound("sound/Lottery_Start", "Voice_Sound2");
            UITaskReward.ShowGetRewardsFlowToTopLeft(ZubItemController.GetGains(reply.GetSubJsonTreeList("syncItem")),
                null, null);
            if (this != null)
                ResetView();
            TriggerGuide("RegisteredControl", "Close");
        }), null, ZubShopController.EUseDiamondTipFlag.HERO_RESET, true, true);
    }
}
