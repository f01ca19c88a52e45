namespace Movra.Game;

/// <summary>
/// Shows the player's five strongest heroes, and the slots in which weaker heroes are raised to the lowest level among
/// those five.
/// </summary>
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
        var slots = List("xlist_hero");
        slots.Resize(Door.maxLanCount);
        for (var slot = 1; slot <= slots.count; slot++)
            slots[slot - 1].Object.Need<XMagicDoorHeroIcon>().data = Door.GetLanInfoById($"{slot}");
    }

    private void UpdateItem()
    {
        ShowOwned("ContainerItem/item1", "RUNE", Items.GetItemCount("RUNE"));
        ShowOwned("ContainerItem/item2", "D", Lord.diamond);
    }

    private void ShowOwned(string path, string id, long count)
    {
        var item = xWidget<XItem>(path);
        item.data = JsonTree.Create("id", id, "num", count);
        item.setText(NumberFormat.Grouped(count));
    }

    private void UpdateLeftTop()
    {
        var strongest = Heroes.SortUnLockHeroIDByLv(Door.GetStrongeHero());
        for (var position = 1; position <= 5; position++)
            xWidget<XHeroHead2>($"ContainerHero/heroPos{position}").SetHead(strongest.ElementAtOrDefault(position - 1));
    }
}
