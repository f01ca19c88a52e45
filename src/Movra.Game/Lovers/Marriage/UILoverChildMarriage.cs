/*
 * Shows one kind of knight at a time, single or married, in a strip, with details and actions for
 * the selected one. OnTab sets m_knightKind and resets the strip, RebuildStrip fills it with that
 * kind, and UpdateSelected draws the details with ShowPartner and ShowActions. UpdateSelected also
 * runs when a wedding ends and when the blessing screen closes, so it has to switch elements off
 * as well as on.
 */
using static Movra.Game.LoverController;

namespace Movra.Game;

/// <summary>Lists the player's single and married knights.</summary>
public class UILoverChildMarriage : OffspringScreen
{
    private const int PartnersPerSkill = 2, CoupleOffset = -110;

    private int m_knightKind = SingleKnights;

    protected override int ListType => m_knightKind + 1;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("tab");

    public static void Show() => Open("LoverChildMarriageUI");

    [Callable]
    public void CheckWedding() => Lovers.ShowWeddings();

    public override void UpdateSelected()
    {
        var knight = Selected;
        var isMarried = m_knightKind == MarriedKnights;
        SetActive("noChild", knight.IsEmpty);
        SetActive("childSp", !knight.IsEmpty);
        SetText("noChild", Text(isMarried ? "marry_Propose_Tips3" : "marry_Propose_Tips2"));
        if (knight.IsEmpty)
            return;
        // ShowSelected has to come first, because the next step reads the label's text and adds a
        // rank line to it.
        ShowSelected("infoLab", "marry_Peerages");
        SetText("infoLab",
            $"{xWidget<Label>("infoLab").Text}\n{NameValue("child_10", Text("adult_g_" + knight.GetString("Qual")))}");
        xWidget<Widget>("childModel").Center = isMarried ? CoupleOffset : 0;
        SetActive("partnerModel", isMarried);
        SetActive("tarInfoLab", isMarried);
        if (isMarried)
            ShowPartner(knight);
        SetActive("proposingSp", IsProposing(knight));
        SetActive("Info", !IsProposing(knight));
        // While a proposal is open, a countdown takes the place of the actions. When it ends, the
        // child list is requested again, because the proposal's state may have changed.
        if (IsProposing(knight))
            xWidget<XCountdown>("timeLab").StartCountdown(knight.GetInt("proposeTime") - Now,
                Lovers.RequestChildList, false);
        else
            ShowActions(knight, isMarried);
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetText("lastTimeLab", NameValue("marriage_17", ""));
        OnTap("DetailBtn", static () => ShowRules("marry_desc"));
        OnTap("CancelBtn", () =>
        {
            // Read before the dialog opens, so that the request still goes to this knight if the
            // selection changes meanwhile.
            var id = SelectedId;
            UIMgr.instance.ShowOKCancelMessageBox(Text("marriage_18"), () => Lovers.RequestProposeCancel(id), null);
        });
        OnTap("ProposeBtn", () => UISelectMarriageItem.Show(SelectedId, null));
        OnTap("ProposeListBtn", () => UILoverChildProposeList.Show(SelectedId));
        OnTap("WeddingBtn", () => Lovers.RequestWeddingView(SelectedId));
        OnTap("DivorceBtn", () =>
        {
            var id = SelectedId;
            UIMgr.instance.ShowOKCancelCloseMessageBox(Text("child_divorce_Tips1"), () => Lovers.RequestDivorce(id),
                null);
        });
        Tabs.SetListener(OnTab);
        Listen(ProposalsChanged, UpdateProposalRedPoint);
    }

    protected override void Draw()
    {
        Tabs.SetTab("tab1");
        Lovers.RequestChildList();
        if (Lovers.GetKnightChilds(AllKnights).Count > 0)
            Greet("sound_WH_3");
    }

    protected override void RebuildStrip()
    {
        var knights = Lovers.GetKnightChilds(m_knightKind);
        FillStrip(knights, knights.Count, null);
        xSubObject("tab1").SetGuidePoint(Lovers.KnightRed(SingleKnights));
        xSubObject("tab2").SetGuidePoint(Lovers.KnightRed(MarriedKnights));
        UpdateProposalRedPoint();
    }

    private void UpdateProposalRedPoint() => xSubObject("tab3").SetGuidePoint(Lovers.HasProposals);

    private void OnTab()
    {
        // The third tab only opens the list of proposals. The strip keeps its kind, so the earlier
        // tab is selected again. Its name is built from the kind, whose value must therefore equal
        // the tab's number.
        if (Tabs.currentTab!.Name == "tab3")
        {
            Tabs.SetTab($"tab{m_knightKind}");
            UILoverChildMarriageList.Show();
            return;
        }
        m_knightKind = Tabs.currentTab.Name == "tab1" ? SingleKnights : MarriedKnights;
        ResetStrip();
    }

    private void ShowPartner(JsonTree knight)
    {
        var partner = knight.SubTree("CoupleInfo");
        // Only the strongest partners that share an "o_s" value count. With skill percents of 12,
        // 9 and 7, the knight married to the third gets false, and that partner's skill text turns
        // grey below. Among equal percents, the knight earlier in Children wins, because the sort
        // is stable.
        var isSkillCounted = Children.Where(other => other.GetString("CoupleInfo.o_s") == partner.GetString("o_s"))
            .OrderByDescending(static other => GetSkillPercent(other.SubTree("CoupleInfo"))).Take(PartnersPerSkill)
            .Contains(knight);
        ShowChild(xWidget<XModelPreviewer>("partnerModel"), partner);
        SetText("tarInfoLab", string.Join(
            '\n', NameValue("marry_LoverName", Escaped(partner, "OffspringName")),
            NameValue("marry_Relatives", Escaped(partner, "parentName")),
            NameValue("marriage_12", GetLevelText(partner)),
            (isSkillCounted ? "" : "[A6A7A6]") + GetChildSKillString(partner) + (isSkillCounted ? "" : "[-]"),
            NameValue("marry_Date", FormatDate(partner.GetInt("MarriageTime")))));
    }

    private void ShowActions(JsonTree knight, bool isMarried)
    {
        var isAtLimit = IsAtLevelLimit(knight);
        var weddingLeft = knight.GetInt("CoupleInfo.w_e_t") - Now;
        var hasGift = haveBlessGift(knight);
        SetActive("KinghtBtn", isAtLimit && !IsTopRank(knight));
        SetActive("ProposeBtn", !isMarried);
        SetActive("ProposeListBtn", !isMarried);
        SetActive("WeddingBtn", isMarried && (weddingLeft > 0 || hasGift));
        // Divorce has to wait until the wedding is over. Below the level limit, a remaining gift
        // also hides the button: with 0 seconds left and a gift, only the wedding button shows,
        // but at the limit both do.
        SetActive("DivorceBtn", isMarried && weddingLeft < 1 && (isAtLimit || !hasGift));
        SetActive("lessons", !isAtLimit);
        SetActive("progress", !isAtLimit);
        if (!isAtLimit)
            ShowLessons(canTeachAll: true, canRefillAll: true);
        // Redraws when the wedding ends, so that the buttons change without a tap.
        TimerMgr.instance.SetDelayTimer(this, "weddingTime", weddingLeft, UpdateSelected);
    }
}
