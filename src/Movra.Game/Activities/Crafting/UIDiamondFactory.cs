namespace Movra.Game;

/// <summary>Turns materials into diamonds, one batch at a time.</summary>
public class UIDiamondFactory : EventScreen
{
    private const string Synthesis = "SynthesisInfo";

    private JsonTree data = JsonTree.Empty;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    private UIToggleEx Types => xWidget<UIToggleEx>("DiamondType");

    public static void Show() =>
        Items.DiamondGiftList(static reply => UIMgr.instance.ShowUI("DiamondFactoryUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("factory");
        UpdateSynthesis(e.ps);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (type, row) in Table("diamond_factory").SubTrees())
            xSubObject("DiamondType/" + type).SetText("count", "X" + row.GetInt("d"));
        OnTap("GetMaterialBtn", UIGiveGift.Show);
        OnTap("GiveBtn", UIGiveGift.Show);
        Tabs.SetListener(() => xSubObject("Info").ShowOnly(Tabs.currentTab!.Name));
        Types.SetListener(UpdateSynthesisItemList);
        RedrawOn(() => Items.DiamondGiftList(WhileOpen(view =>
        {
            data = view;
            ShowGifts();
            UpdateSynthesisItemList();
        })), BagPath);
    }

    private void UpdateSynthesis(JsonTree list)
    {
        data = list;
        Tabs.SetTab(Synthesis);
        ShowGifts();
        Types.SetTab("1");
    }

    private void ShowGifts()
    {
        Object.ShowGoods("LeftInfo/list", data.Goods("my_gift"));
        SetText("Desc", data.SubTree("my_gift").IsEmpty ? Text("DF_rule_tips2") : "");
        SetText("today_get", NameValue("anr_reward_tips3", data.GetInt("today_get")));
        Object.ShowGoods(
            "gifts", data.GetSubJsonTreeList("gift_list")
                .Select(static gift => new ID_Count(gift.GetString("id"), gift.GetInt("num"))));
        SetActive("GiveTip", data.GetObjectList("gift_list").Count == 0);
    }

    private void UpdateSynthesisItemList()
    {
        var type = Types.currentTab!.Name;
        var end = data.GetInt("end_time");
        var row = Table("diamond_factory", type);
        var isCurrentBatch = end > 0 && data.GetString("type") == type;
        List("RightInfo/list").Fill(row.Goods("item"),
            (box, need) => box.ShowRequiredItem(need, data.GetInt("my_gift." + need.id)));
        Object.RunClock("Clock", isCurrentBatch ? end - Now : 0, () => UpdateSynthesis(data));
        SetText(
            "SynthesisLbl",
            end == 0 ? Text("factory_takes", NumberFormat.Duration(row.GetInt("time"))) : isCurrentBatch && end > Now
                ? Text("word_InSynthesis")
                : "");
        SetActive("SynthesisBtn", false);
        if (end == 0)
        {
            var canCraft = row.Goods("item").TrueForAll(need => data.GetInt("my_gift." + need.id) >= need.count);
            Object.ShowActionButton(
                "SynthesisBtn", "btn_lvse", Text("word_synthesis"),
                canCraft ? () => Items.CombineDiamond(type, _ => ReloadGifts("queue_info_11")) : null);
        }
        else if (isCurrentBatch && end <= Now)
        {
            Object.ShowClaimButton(() => Items.GetCombineDiamond(_ => ReloadGifts("word_successfulS")), "SynthesisBtn");
        }
    }

    private void ReloadGifts(string message)
    {
        ShowMessage(message);
        Items.DiamondGiftList(WhileOpen(UpdateSynthesis));
    }
}
