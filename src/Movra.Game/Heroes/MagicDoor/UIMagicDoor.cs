namespace Movra.Game;

/// <summary>Shows the five strongest heroes, and the lanes in which other heroes are raised to their level.</summary>
[RequiresChild("ContainerHero", typeof(Widget))]
public class UIMagicDoor : HeroDialog
{
    private static MagicDoorController Door => Player.GetMagicDoorController();

    public static void Show() => UIMgr.instance.ShowUI("MagicDoorUI");

    public override void OnShow(XEvent e)
    {
        Door.ReqViewData();
        base.OnShow(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Footer/btn_add", static () => Door.UnlockLan("D"));
        OnTap("btn_tips", static () => UIRule.Show(RULE_TYPE.COMMON, Text("magicGate_rule_1"), "word_ruleDescription"));
        RedrawOn(UpdateItem, "user_info.score.D", "bagView.item_list");
        RedrawOn(UpdateLeftTop, "hero_slot_view.hero_strong_list");
        RedrawOn(Draw, "heroView.had");
        Player.GetEventController().SetEventListener(CommonEventName.Refersh_Magic_UI, this, _ =>
        {
            if (IsActive())
                Draw();
        });
    }

    protected override void Draw()
    {
        UpdateHeroList();
        UpdateItem();
        UpdateLeftTop();
    }

    private void UpdateHeroList()
    {
        SetText("label_hero_count", $"{Door.GetHeroInLanNums()}/{Door.GetUnlockLanCount()}");
        SetActive("Footer/btn_add", Door.GetUnlockLanCount() < Door.maxLanCount);
        var lanes = List("xlist_hero");
        lanes.Resize(Door.maxLanCount);
        for (var lane = 1; lane <= lanes.count; lane++)
            lanes[lane - 1].Object.Need<XMagicDoorHeroIcon>().data = Door.GetLanInfoById($"{lane}");
    }

    private void UpdateItem()
    {
        ShowOwned("ContainerItem/item1", "RUNE", Items.GetItemCount("RUNE"));
        ShowOwned("ContainerItem/item2", "D", Lord.diamond);
    }

    private void ShowOwned(string place, string id, long count)
    {
        var item = xWidget<XItem>(place);
        item.data = JsonTree.Create("id", id, "num", count);
        item.setText(NumberFormat.Grouped(count));
    }

    private void UpdateLeftTop()
    {
        var strongest = Heroes.SortUnLockHeroIDByLv(Door.GetStrongeHero());
        for (var place = 1; place <= 5; place++)
            xWidget<XHeroHead2>($"ContainerHero/heroPos{place}").SetHead(strongest.ElementAtOrDefault(place - 1));
    }
}
