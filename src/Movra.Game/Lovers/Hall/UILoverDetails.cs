namespace Movra.Game;

/// <summary>Shows one companion, with buttons for visits, gifts, costumes, skills, games and the guard.</summary>
public class UILoverDetails : LoverScreen
{
    private const int VisitBasePrice = 10, GreetingCount = 3;

    private bool openInfo = true;

    private JsonTree Lover => Lovers.Lover(ShownId);

    private int VisitPrice => Lover.GetInt("D2") + VisitBasePrice;

    private bool IsFirstLover => ShownId == LoverController.FirstLover;

    public static void Show(string id) => Open("LoverDetailsUI", "id", id);

    [Callable]
    public void UpdateInfo()
    {
        SetText("title", Lovers.NameOf(ShownId));
        SetText("childLabel", NameValue("lover_26", Lovers.GetChildNumByGirl(ShownId)));
        SetText("d2Label", NameValue("lover_12", Lover.GetInt("D2")));
        SetText("d3Label", NameValue("lover_13", Lover.GetInt("D3")));
        SetText("d4Label", NameValue("lover_25", Lover.GetInt("D4")));
        xButton("loveBtn").SetText(Text("lover_visit_one", VisitPrice));
        ShowModel(Figure, Lovers.GetModelName(ShownId));
        xSubObject("ChangeSexBtn").SetSprite("icon", Lover.GetInt("sex") == 1 ? "xingbie_nv" : "xingbie_nan");
        CheckRed();
        var guard = IsFirstLover ? Lord.lordHero : Lover.GetString("GuardHeroID");
        SetActive("guardBtn", guard != "");
        SetActive("SetGuard", guard == "");
        if (guard != "")
            SetSprite("heroIcon", LoverController.Table("hero").SubTree(guard).GetString("icon"));
    }

    /// <summary>Updates the badges.</summary>
    [Callable]
    public void CheckRed()
    {
        xSubObject("dressBtn").SetGuidePoint(Lovers.RedDress(ShownId));
        xSubObject("gameBtn").SetGuideCount(Math.Min(99, Lovers.RedGame()));
        xSubObject("skillBtn").SetGuidePoint(Lovers.RedSkill(ShownId));
        xSubObject("giftBtn").SetGuideCount(Math.Min(99, Lovers.RedGift()));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("toggleBtn", ToggleInfo);
        OnTap("DetailBtn", () => ShowRules(IsFirstLover ? "desc_lover_01" : "desc_lover_02"));
        CloseOnTap("dressBtn", () => UILoverDress.Show(ShownId));
        CloseOnTap("gameBtn", () => UILoverGame.Show(ShownId));
        OnTap("skillBtn", () => UILoverSkill.Show(ShownId));
        OnTap("giftBtn", () => UILoverGift.Show(ShownId));
        OnTap("loveBtn", () =>
            UIBuyItemMessageBox.Show(
                "D", VisitPrice, Text("castle_upgradeImm"), _ => Lovers.RequestCallOne(ShownId)));
        OnTap("ChangeSexBtn", () =>
            UIMgr.instance.ShowOKCancelCloseMessageBox("notice_confirm_changeGender",
                () => Lovers.RequestChangeSex(ShownId, null), null));
        OnTap("SetGuard", ChooseGuard);
        OnTap("guardBtn", ChooseGuard);
        Figure.Object.SetListener(GreetPlayer, "NULL");
        RedrawOn(CheckRed, "bagView.item_list");
        RedrawOn(UpdateInfo, "ladyInfo.PYList", "ladyInfo.SkillList");
    }

    protected override void Draw()
    {
        GreetPlayer();
        SetActive("talk", false);
        SetActive("ChangeSexBtn", LoverController.GetCompanionRow(ShownId).GetInt("man") == 1);
        ShowPicture(Object, "room", $"girlBg/{ShownId}_bg");
        UpdateInfo();
    }

    private void GreetPlayer()
    {
        if (XUtil.Shuffled(LoverController.GetCompanionRow(ShownId).GetStringList("inter_sound")
            .Take(GreetingCount)) is [var line, ..])
            Say(line + Lovers.GetGenderSuffix(ShownId), line + Lovers.GetGenderSuffix(ShownId));
    }

    private void ToggleInfo()
    {
        openInfo = !openInfo;
        xSubObject("arrow").Transform.LocalEulerAngles = new Vector3(0, 0, openInfo ? -90 : 90);
        var fade = xWidget<TweenComponent>("info");
        (openInfo ? (Action)fade.PlayReverse : fade.PlayForward)();
    }

    private void ChooseGuard()
    {
        if (IsFirstLover)
            UILordGuardHero.Show(Lovers.NameOf(ShownId));
        else
            UIHeroSelect.Show(JsonTree.Create("girlid", ShownId, "sex", Lover.GetInt("sex")),
                UIHeroSelect.EntryType.Lover);
    }
}
