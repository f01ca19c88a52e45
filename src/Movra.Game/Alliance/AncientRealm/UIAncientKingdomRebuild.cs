/*
 * Runs the donation screen on World.DonateView, which holds the stage, the progress and the
 * donations left. ShowUI requests that data before it decides whether to open, and polling
 * requests it again through UpdateData, which ends in UpdateUI. UpdateUI sets m_step first,
 * because the costs, the target and the texts depend on it. A tap on the build button goes through
 * the checks in OnDonate to Donate, either directly or after the player has bought missing
 * resources.
 */
namespace Movra.Game;

/// <summary>Lets the player donate items for rebuilding the ancient kingdom, which takes three stages.</summary>
public class UIAncientKingdomRebuild : RealmScreen
{
    private const string Hammer = "HAMMER";

    private string m_selected_id = "";
    private int m_step = 1;

    private static JsonTree DonationData => World.DonateView;

    /// <summary>
    /// Only the third stage can be over. An end time of 0 or less counts as not set, so the stage
    /// then stays open.
    /// </summary>
    private static bool IsOver =>
        DonationData.GetInt("state") == 3 && DonationData.GetInt("stateEndTime") is > 0 and var end && Now >= end;

    private JsonTree Costs => WorldController.GetDonateCosts(m_step) ?? JsonTree.Empty;

    public static void ShowUI() => World.RequestAncientDonateViewData(static _ =>
    {
        if (IsOver)
            ShowMessage("p3_finished_tips2");
        else
            Open("AncientKingdomRebuild");
    });

    public override void OnShow(XEvent e)
    {
        // Cleared before the base class shows the screen, so that UpdateUI selects the first item
        // instead of the one from the last visit.
        m_selected_id = "";
        base.OnShow(e);
        Poll(UpdateData);
    }

    public override void UpdateUI()
    {
        m_step = DonationData.GetInt("state", 1);
        SetText("headline", Text($"p{m_step}_name"));
        // Hammers are removed from the table's goods and added back with the count from the rules,
        // so they appear once and come last.
        Object.ShowGoods("ContainerDonate", [
            .. Rules.Goods("ancient_donate_reward").Where(static good => good.id != Hammer),
            new ID_Count(Hammer, Rules.GetInt("ancient_donate_hammer"))]);
        List("ContainerList").Fill(Costs.GetKeys(), (cell, id) =>
        {
            cell.Name = id;
            cell.ShowItem(id, 0, () => ClickItem(id));
            cell.SetText("label_num_bottom", $"{Costs.GetInt(id):N0}");
        });
        // Polling redraws the screen, so the player's choice is kept while the current stage still
        // accepts it. Otherwise the first item is taken, or an empty id if there are no costs.
        ClickItem(Costs.ContainsKey(m_selected_id) ? m_selected_id : Costs.GetKeys().FirstOrDefault(""));
        UpdateProgress();
    }

    public void UpdateData() => World.RequestAncientDonateViewData(WhileOpen(_ => UpdateUI()));

    public void ClickItem(string id)
    {
        m_selected_id = id;
        foreach (var cell in List("ContainerList"))
            cell.Object.SetActive("light", cell.Object.Name == id);
        xSubObject("btn_build").SetSpriteOrHide("icon", Table("item", id).GetString("iconName"));
        SetText("label_owned", Text("ancient_owned", $"{Items.GetAllKindsItemCount(id):N0}"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The owned count depends on the bag and on resources, so a change in either redraws the
        // selection.
        RedrawOn(() => ClickItem(m_selected_id), BagPath, "user_info.score");
        OnTap("btn_build", OnDonate);
        OnTap("DetailBtn", UIAncientActivityRule.Show);
        OnTap("btn_info", () => ShowRules($"desc_p{m_step}_ancient"));
        OnTap("icon_rebuildiing", static () => ShowMessage("donate_get_point"));
    }

    private void UpdateProgress()
    {
        var donationsLeft = DonationData.GetInt("donateNum");
        var progress = DonationData.GetInt("value");
        var target = WorldController.GetDonateTarget(m_step);
        SetActive("label_chances", donationsLeft > 0);
        SetText("label_chances", $"{Text("chance_donation")}{donationsLeft}/{Rules.GetInt("ancient_donate_limit")}");
        // Runs only when no donation is left. donateLastTime is passed on as a duration, unlike
        // stateEndTime below, from which Now is subtracted.
        Object.StartCountdown("ContainerCountdown", donationsLeft > 0 ? 0
            : DonationData.GetInt("donateLastTime"), Reload,
            "clanTech_tips_new1");
        Object.StartCountdown("clock", DonationData.GetInt("stateEndTime") - Now, Reload, $"p{m_step}_rest_time");
        // Capped at a full bar, so 150 of 100 gives 1. A target of 0 gives an empty bar instead of
        // a division by zero.
        Object.GetWidget<ProgressBar>("Progress").Value = target > 0 ? Math.Min(1f, (float)progress / target) : 0;
        SetText("CurValue", NumberFormat.Fraction(progress, target));

        void Reload() => DelayCall(1, _ => UpdateData());
    }

    private void OnDonate()
    {
        var id = m_selected_id;
        var amount = Costs.GetInt(m_selected_id);
        if (id == "")
            return;
        // The order decides which message appears: a player with no donations left is not offered
        // resources that he could not use.
        if (DonationData.GetInt("donateNum") < 1)
            ShowMessage("no_chance_donation");
        else if (Items.GetAllKindsItemCount(id) < amount)
            ShowShortage(id, amount);
        else if (IsOver)
            ShowMessage("p3_finished_tips2");
        else
            Donate();
    }

    private void ShowShortage(string id, int amount)
    {
        // An id counts as a resource if it is a key of user_info.score. Only resources lead to an
        // offer; other items just get a message.
        var isResource = Store.GetSubJsonTree("user_info.score")?.ContainsKey(id) == true;
        ShowMessage(id == "D" ? "msg_code_2" : isResource ? "word_resourceS" : Shortage.GetNotEnoughMessage(id));
        if (isResource)
            Shortage.OfferMore(id, amount, () =>
            {
                // The selection may have changed while the offer was open, so the donation goes
                // ahead only for the same item and a sufficient amount.
                if (m_selected_id == id && Items.GetAllKindsItemCount(id) >= amount)
                    Donate();
            });
    }

    private void Donate() => World.AncientDonate(m_step, m_selected_id, WhileOpen(reply =>
    {
        UpdateUI();
        if (!reply.IsEmpty)
            ShowFlowEffect(reply.GetSubJsonTreeList("syncItem"));
    }));

    /// <summary>
    /// Animates the gains of a donation: hammers fly to the rebuilding icon, other items to the close button.
    /// </summary>
    private void ShowFlowEffect(List<JsonTree> syncItem)
    {
        // Both trees use the item id as key, which pairs each gain with its target position.
        var (gains, targets) = (new JsonTree(), new JsonTree());
        foreach (var gain in syncItem.Append(
            JsonTree.Create("itemId", Hammer, "diff", Rules.GetInt("ancient_donate_hammer"))))
        {
            // Skips entries that are no gain, such as a negative difference for the items spent.
            if (gain.GetInt("diff") < 1)
                continue;
            var id = gain.GetString("itemId");
            gains[id] = gain.GetInt("diff");
            targets[id] = UIMgr.UIWorldPosToDesktopPos(
                xSubObject(id == Hammer ? "icon_rebuildiing" : "Close").Transform.Position);
        }
        if (!gains.IsEmpty)
        {
            UITaskReward.ShowToTargetPos(
                gains, null, 0, 0, UITaskReward.FlowType.ToPosition, default,
                static () => UIMgr.instance.PlaySound("sound/harvest_B11", OtherManager.Voice_Building_Task),
                null, targets);
        }
    }
}
