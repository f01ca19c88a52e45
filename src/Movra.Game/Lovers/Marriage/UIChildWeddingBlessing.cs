/*
 * Shows one couple's wedding, either to a guest or to one of the two families, with a countdown
 * and a row of rewards. OwnKnight decides the role: guests get the blessing button, while a family
 * sees its own panel and can claim rewards. Draw runs all the steps once; after that, UpdateView
 * redraws the rewards and Blessing redraws the blessing status, each from the wedding data passed
 * to it.
 */
namespace Movra.Game;

/// <summary>A wedding that guests can bless. Blessings earn gifts, which the two families can claim.</summary>
public class UIChildWeddingBlessing : WeddingScreen
{
    private const int RewardTiers = 3;

    private JsonTree childInfo = JsonTree.Empty;
    /// <summary>
    /// Kept in a field because UpdateTopTime also runs when the countdown ends, without a wedding
    /// record at hand.
    /// </summary>
    private bool m_hasBlessed;

    private int SecondsLeft => childInfo.GetInt("CoupleInfo.w_e_t") - Now;

    /// <summary>The player's knight in this couple, or null if the player is a guest.</summary>
    private JsonTree? OwnKnight => ((string[])["OffspringId", "CoupleInfo.OffspringId"])
        .Select(path => Lovers.Child(childInfo.GetString(path))).FirstOrDefault(static knight => !knight.IsEmpty);

    public static void Show(JsonTree wedding) => UIMgr.instance.ShowUI("ChildWeddingBlessingUI", wedding);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // The buttons of the marriage screen depend on whether a gift is left, which may have
        // changed here.
        UIMgr.instance.OnEvent("LoverChildMarriageUI", "UpdateSelected");
    }

    /// <summary>Shows whether the player has blessed the wedding, and the gift of the latest blessing.</summary>
    [Callable]
    public void Blessing(JsonTree wedding)
    {
        m_hasBlessed = wedding.GetInt("blessingStatus") != 0;
        SetText("BlessingBtn", Text(m_hasBlessed ? "word_blessed" : "word_blessing"));
        UpdateTopTime();
        var latest = wedding.GetSubJsonTreeList("blessingList").MaxBy(static blessing => blessing.GetInt("time"));
        var gift = LoverController.GetLastPair(latest.SubTree("reward"));
        SetText("BlessingLab", latest is null ? "" : Text(
            "Marriage_blessing_gift", Escaped(latest, "userName"),
            $"{Text(LoverController.Table("item").GetString(gift.id + ".name"))} x{gift.count}"));
    }

    [Callable]
    public void UpdateView(JsonTree wedding)
    {
        childInfo = wedding.SubTree("OffspringInfo");
        foreach (var (i, tier) in LoverController.blessingList().Take(RewardTiers).Index())
        {
            var box = xButton($"reward{i + 1}");
            box.SetEnabled(!IsClaimed(i + 1));
            box.Object.SetText("Label", tier.GetInt("score"));
            box.SetGuidePoint(IsReached(tier) && !IsClaimed(i + 1));
        }
        // The cast prevents integer division: two reached tiers fill 2/3 of the bar instead of 0.
        xWidget<ProgressBar>("probar").Value = (float)LoverController.blessingList().Count(IsReached) / RewardTiers;
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("tipsBtn", static () => UITip.ShowTextTip(Text("word_blessing_tips")));
        OnTap("BlessingBtn", () => Lovers.RequestBlessing(childInfo.GetString("OffspringId")));
        foreach (var number in Enumerable.Range(1, RewardTiers))
            OnTap($"reward{number}", () => ClickReward(number));
        RedrawOn(() => UpdateView(Args), "ladyInfo.OffspringList");
    }

    protected override void Draw()
    {
        childInfo = Args.SubTree("OffspringInfo");
        UpdateView(Args);
        // Must come after childInfo is set, because it starts the countdown from SecondsLeft.
        Blessing(Args);
        ShowCouple(childInfo, childInfo.GetString("parentName"));
        SetActive("BlessingBtn", OwnKnight is null);
        SetActive("selfInfo", OwnKnight is not null);
    }

    /// <summary>
    /// A family is measured by its own knight's record, a guest's view by the arguments that the
    /// screen was opened with.
    /// </summary>
    private bool IsReached(JsonTree tier) => tier.GetInt("score") <= (OwnKnight ?? Args).GetInt("blessingVal");

    private bool IsClaimed(int tierNumber) => (OwnKnight ?? childInfo).GetInt($"w_g_t.{tierNumber}") == 1;

    /// <summary>
    /// Runs again through the countdown's callback, which then shows the wedding as over and
    /// disables the blessing button.
    /// </summary>
    private void UpdateTopTime()
    {
        SetText("weddingLab", Text(SecondsLeft > 0 ? "Marriage_inProgress" : "Marriage_isOver"));
        SetActive("lastTime", SecondsLeft > 0);
        xButton("BlessingBtn").SetEnabled(SecondsLeft > 0 && !m_hasBlessed);
        if (SecondsLeft > 0)
            xWidget<XCountdown>("lastTime").StartCountdown(SecondsLeft, XCountdown.MODE.H_M_S, UpdateTopTime, false);
    }

    private void ClickReward(int tierNumber)
    {
        // The list counts from 0 but tiers count from 1, so "reward1" checks entry 0. Guests, and
        // families whose tier is unreached or already claimed, see the reward's contents instead.
        if (OwnKnight is { } knight && IsReached(LoverController.blessingList()[tierNumber - 1])
            && !IsClaimed(tierNumber))
            Lovers.RequestGetBlessingReward(knight.GetString("OffspringId"), tierNumber);
        else
            UISpecialReward.ShowUI(LoverController.GetBlessReward(tierNumber - 1), null);
    }
}
