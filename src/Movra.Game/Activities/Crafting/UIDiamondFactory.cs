namespace Movra.Game;

/// <summary>Turns materials into diamonds, one batch at a time.</summary>
public class UIDiamondFactory : EventScreen
{
    private const string SynthesisTab = "SynthesisInfo";

    private JsonTree _factory = JsonTree.Empty;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    private UIToggleEx DiamondTypes => xWidget<UIToggleEx>("DiamondType");

    public static void Show() =>
        Items.DiamondGiftList(static reply => UIMgr.instance.ShowUI("DiamondFactoryUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("factory");
        ShowFactory(e.ps);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (type, row) in Table("diamond_factory").SubTrees())
            xSubObject("DiamondType/" + type).SetText("count", "X" + row.GetInt("d"));
        OnTap("GetMaterialBtn", UIGiveGift.Show);
        OnTap("GiveBtn", UIGiveGift.Show);
        Tabs.SetListener(() => xSubObject("Info").ShowOnly(Tabs.currentTab!.Name));
        DiamondTypes.SetListener(ShowSelectedType);
        RedrawOn(() => Items.DiamondGiftList(WhileOpen(reply =>
        {
            _factory = reply;
            ShowGifts();
            ShowSelectedType();
        })), BagPath);
    }

    private void ShowFactory(JsonTree factory)
    {
        _factory = factory;
        Tabs.SetTab(SynthesisTab);
        ShowGifts();
        DiamondTypes.SetTab("1");
    }

    private void ShowGifts()
    {
        Object.ShowGoods("LeftInfo/list", _factory.Goods("my_gift"));
        SetText("Desc", _factory.SubTree("my_gift").IsEmpty ? Text("DF_rule_tips2") : "");
        SetText("today_get", NameValue("anr_reward_tips3", _factory.GetInt("today_get")));
        Object.ShowGoods(
            "gifts", _factory.GetSubJsonTreeList("gift_list")
                .Select(static gift => new ID_Count(gift.GetString("id"), gift.GetInt("num"))));
        SetActive("GiveTip", _factory.GetObjectList("gift_list").Count == 0);
    }

    private void ShowSelectedType()
    {
        var type = DiamondTypes.currentTab!.Name;
        var endTime = _factory.GetInt("end_time");
        var row = Table("diamond_factory", type);
        var isCurrentBatch = endTime > 0 && _factory.GetString("type") == type;
        List("RightInfo/list").Fill(row.Goods("item"),
            (box, need) => box.ShowRequiredItem(need, _factory.GetInt("my_gift." + need.id)));
        Object.StartCountdown("Clock", isCurrentBatch ? endTime - Now : 0, () => ShowFactory(_factory));
        SetText(
            "SynthesisLbl",
            endTime == 0 ? Text("factory_takes", NumberFormat.Duration(row.GetInt("time")))
                : isCurrentBatch && endTime > Now ? Text("word_InSynthesis")
                : "");
        SetActive("SynthesisBtn", false);
        if (endTime == 0)
        {
            var canCraft = row.Goods("item").TrueForAll(need => _factory.GetInt("my_gift." + need.id) >= need.count);
            Object.ShowActionButton(
                "SynthesisBtn", "btn_lvse", Text("word_synthesis"),
                canCraft ? () => Items.CombineDiamond(type, _ => ReloadGifts("queue_info_11")) : null);
        }
        else if (isCurrentBatch && endTime <= Now)
        {
            Object.ShowClaimButton(() => Items.GetCombineDiamond(_ => ReloadGifts("word_successfulS")), "SynthesisBtn");
        }
    }

    private void ReloadGifts(string message)
    {
        ShowMessage(message);
        Items.DiamondGiftList(WhileOpen(ShowFactory));
    }
}
