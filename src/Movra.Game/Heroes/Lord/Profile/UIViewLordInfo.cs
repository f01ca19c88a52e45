namespace Movra.Game;

/// <summary>Shows another player's lord and heroes.</summary>
public partial class UIViewLordInfo : LordScreen
{
    private JsonTree data = JsonTree.Empty;

    private JsonTree OtherLord => data.SubTree("lord_data");
    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    public static void Show(string? uid)
    {
        if (string.IsNullOrEmpty(uid))
            Log.Info("UIViewLordInfo uid is null");
        else
            City.UserActionView(uid,
                new XUIEventCallback(null, static reply => UIMgr.instance.ShowUI("ViewLordInfoUI", reply)));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (data, _hero) = (e.ps.Clone(), JsonTree.Empty);
        Tabs.SetTab("LordBtn");
        ScrollToStart("info_list");
        ScrollToStart("herolist");
        Poll(Reload);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Listen(ZubUnionController.UnionChanged, () => RedrawSoon(Reload));
        Tabs.SetListener(OnTab);
        OnTap("nationalFlag", () => UITip.ShowTextTip(Text("flag_" + OtherLord.GetString("country_code"))));
        OnTap("viewBtn1", () => UIOthersStrongestUnion.Show(OtherLord.GetString("gid"), City.Group is null, false));
        OnTap("viewBtn2", () => UIReadPersonEmail.ShowConversation(JsonTree.Create(
            "uidk", OtherLord.GetString("uidk"), "name", OtherLord.GetString("name"),
            "gshortname", OtherLord.GetString("gshortname"))));
        OnTap("viewBtn3", () => UIWorldPlayerInteract.Show(data));
        OnTap("viewBtn4", () => UITip.ShowHallowTip(OtherLord.GetString("hallowId")));
        OnTap("rule_btn", ToggleLegions);
    }

    private void Reload() => City.UserActionView(OtherLord.GetString("uidk"), WhileOpen(OnReloaded));

    private void OnReloaded(JsonTree reply)
    {
        if (reply.ToString() == data.ToString())
            return;
        data = reply.Clone();
        OnTab();
    }

    private void OnTab()
    {
        var showsHeroes = Tabs.currentTab?.Name == "HeroBtn";
        if (showsHeroes && data.SubTree("hero_data").IsEmpty)
        {
            Tabs.SetTab("LordBtn");
            return;
        }
        Object.SetTextKey("bar/title", showsHeroes ? "word_HERO" : "word_LORD");
        if (showsHeroes)
            UpdateHeroTab();
        else
            UpdateLordInfo();
    }

    private void UpdateLordInfo()
    {
        var (flag, hallow, kingdom) =
            (OtherLord.GetString("country_code"), OtherLord.GetString("hallowId"), OtherLord.GetInt("k"));
        kingdom = OtherLord.GetInt("ancient_pre_pos_k") is >= 1 and var homeKingdom
            ? homeKingdom
            : kingdom == World.GetHomeKid() ? 0 : kingdom;
        xWidget<XModelPreviewer>("ModeView")
            .PreviewFigure(Lord.GetLordModeResPathByHeadId(OtherLord.GetString("head")));
        xWidget<XPlayerName>("XPlayerName")
            .SetName(OtherLord.GetString("name"), gs_name: OtherLord.GetString("gshortname"),
            k: kingdom);
        SetText("LordLv", Text("copy_lordUnlock", OtherLord.GetInt("lv")));
        Object.ShowGender(OtherLord);
        Object.ShowTitles(OtherLord);
        SetActive("nationalFlag", flag.Length > 0);
        if (flag.Length > 0)
            xButton("nationalFlag").SetButtonSpriteName("flag_" + flag);
        SetActive("viewBtn1", OtherLord.GetString("gshortname").Length > 0 && Features.CheckFeatureIsUnlock("UNION"));
        SetActive("viewBtn2", OtherLord.GetString("uidk") != Lord.uidk);
        SetActive("viewBtn3", OtherLord.GetString("uidk") != Lord.uidk);
        SetActive("viewBtn4", hallow.Length > 0);
        Object.SetSpriteOrHide("viewBtn4/icon", hallow);
        List("info_list").FillStatistics(OtherLord, 1, 2, 3, 5);
    }
}
