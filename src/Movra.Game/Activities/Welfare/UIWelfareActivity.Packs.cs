namespace Movra.Game;

// The tabs with offers for money: month cards, surprise boxes and the growth plan.
public partial class UIWelfareActivity
{

    private void UpdateMonthInfo(JsonTree reply)
    {
        var view = xSubObject("MonthCardInfo");
        view.List("list").Fill(
            reply.SubTree("month_card_list").SubTrees()
                .OrderBy(static card => (card.Row.GetInt("is_get"), card.Row.GetInt("can_buy"), card.Key.AsNumber())),
            (cell, card) => UpdateMonthCard(cell, card.Row, card.Key));
        if (m_extPara?.GetString("monthCardId") is { Length: > 0 } id
            && view.FindDeep("list/" + id) is { } selectedCard)
            view.GetWidget<ScrollView>("ScrollView").Show(selectedCard, instant: true);
    }

    private void UpdateMonthCard(SceneObject cell, JsonTree card, string paymentId)
    {
        var pack = Table("payment_pc_h5", paymentId);
        var secondsLeft = card.GetInt("end_time") - Now;
        var type = card.GetString("list.background_key") == "month1"
            ? ZubActivityController.FirstCard
            : ZubActivityController.OtherCard;
        var goods = string.Join(Text("month_separator"),
            pack.Goods("item").Select(static item => $"{ItemName(item.id)}*{item.count}"));
        cell.Name = paymentId;
        cell.GetComponent<Sprite>().SetSpriteName(pack.GetString("card", "card_blue"));
        cell.GetWidget<Sprite>("Icon").SetSpriteName(pack.GetString("icon", "prop_crown"));
        cell.SetText("cardName", Text(pack.GetString("name")));
        cell.ShowGoods("rewardList", pack.Goods("item"));
        cell.OnTap("CardDetailBtn", () => UIMgr.instance.ShowMessageBox(NameValue("month_tips2", goods)));
        cell.SetText("ImmediateRewards", secondsLeft > 0 ? ""
            : Text("month_at_once", NumberFormat.Grouped(pack.GetInt("diamond")),
                NumberFormat.Grouped(pack.GetInt("usual_giving_diamond")), NumberFormat.Grouped(pack.GetInt("score"))));
        cell.StartCountdown("BuyAgainInfo", secondsLeft, RefreshView, "word_validityPeriod");
        if (ZubActivityController.IsCardClaimable(card))
            cell.ShowClaimButton(() => Activities.TakeRewards(type, Refresh, paymentId), "BuyBtn");
        else if (secondsLeft < 1)
            cell.ShowActionButton("BuyBtn", "btn_chengse", GetPrice(pack), () => Buy(paymentId));
        else
            cell.ShowDisabledButton(Text("word_aReceive"), "BuyBtn");
    }

    private void UpdateRandomInfo(JsonTree reply)
    {
        var packs = Activities.GetRandomItems();
        var secondsLeft = reply.GetInt("rand_gift_data.last_time");
        if (packs.Count == 0 || secondsLeft < 1)
        {
            CloseUI();
            return;
        }
        Object.StartCountdown("clock", secondsLeft, CloseUI);
        UpdateRandomBox(packs, Math.Min(m_boxIndex ?? GlobalManager.random.Next(packs.Count), packs.Count - 1));
    }

    private void UpdateRandomBox(List<JsonTree> packs, int index)
    {
        m_boxIndex = index;
        var view = xSubObject("RandomInfo");
        var pack = packs[index];
        SetText("PromptDes",
            Text("D_payment_tips5", NumberFormat.Grouped(pack.GetInt("diamond") + pack.GetInt("usual_giving_diamond")),
                NumberFormat.Grouped(pack.GetInt("item_diamond_value"))));
        view.SetText("diamond", pack.GetInt("diamond"));
        view.SetText("givingDiamond", $"+{pack.GetInt("usual_giving_diamond"):N0} ({Text("word_freeofcharge")})");
        var list = view.List("random_list");
        list.Fill(pack.Goods("item"), static (row, item) =>
        {
            row.ShowItem(item);
            row.SetText("name", ItemName(item.id));
        });
        var points = list.AddElement(true)!.Object;
        points.GetWidget<XZubViewBox>("vb").SetIcon("icon_vipjifen", pack.GetInt("score"));
        points.SetText("name", Text("word_VIPPoints"));
        view.SetText("originalPrice", $"[s]{PayController.GetPrice(PaymentPriceType.original_price, pack)}[/s]");
        view.SetText("price", GetPrice(pack));
        view.SetText("page", $"{index + 1}/{packs.Count}");
        view.OnTap("btn", () => Buy(pack.GetString("id")));
        view.OnTap("preBtn", () => UpdateRandomBox(packs, index - 1));
        view.OnTap("nextBtn", () => UpdateRandomBox(packs, index + 1));
        view.GetWidget<Button>("preBtn").SetEnabled(index > 0);
        view.GetWidget<Button>("nextBtn").SetEnabled(index < packs.Count - 1);
    }

    private void UpdateGrowthPlanInfo(JsonTree plan)
    {
        var view = xSubObject("GrowthPlanInfo");
        var pack = Table("payment_pc_h5", GrowthPlanId);
        var isBought = plan.GetInt("payment") == 1;
        view.SetText("Discount", $"{(int)(pack.GetDecimal("original_price") * 100 / pack.GetDecimal("price")):N0}%");
        SetText("PromptDes", Text("growth_plan_brings",
            NumberFormat.Grouped(pack.GetInt("diamond")), NumberFormat.Grouped(pack.GetInt("usual_giving_diamond"))));
        Object.StartCountdown("clock", isBought ? 0 : Activities.GrowthPlanSaleSeconds, CloseUI);
        view.ShowActionButton("BuyBtn", "btn_chengse", GetPrice(pack), static () => Buy(GrowthPlanId));
        view.SetActive("BuyBtn", !isBought);
        var steps = Activities.GrowthPlan.SubTrees().Where(step => plan.GetInt("status.list." + step.Key) != 1
            || Activities.HasFreeGrowthRewards && plan.GetInt("freeStatus.list." + step.Key) != 1).ToList();
        view.SetActive("GetAllReward", steps.Count == 0);
        view.List("list").Fill(steps, (cell, step) =>
            UpdateGrowthCell(cell, step.Key.AsNumber(), step.Row, isBought,
                plan.GetInt("freeStatus.list." + step.Key) != 1));
    }

    private void UpdateGrowthCell(SceneObject cell, int index, JsonTree row, bool isBought, bool isFreeLeft)
    {
        var hasFree = Activities.HasFreeGrowthRewards;
        var city = Player.GetZubCityController();
        cell.ShowGoal(Text("NewKingdom_Tasks_3", row.GetInt("maincity")), row.Goods("reward"));
        cell.SetActive("free", hasFree);
        if (hasFree)
        {
            cell.Need("freeItem").ShowItem(row.Goods("free_reward")[^1]);
            cell.SetActive("freeHook", !isFreeLeft);
        }
        var isReached = city.castleLevel >= row.GetInt("maincity");
        if (!isBought && !hasFree)
        {
            cell.ShowDisabledButton(Text(isReached ? "word_receive" : "word_goTo"));
        }
        else if (!isReached)
        {
            cell.ShowGoButton(() =>
            {
                CloseUI();
                ZubCityController.ShowBuildUpgradePanel(city.GetBuildIduById("B1"));
            });
        }
        else if (isBought)
        {
            cell.ShowClaimButton(() => Activities.GetGrowthPlanReward(index, hasFree && isFreeLeft, true, Refresh));
        }
        else if (isFreeLeft)
        {
            cell.ShowClaimButton(() => UIGrowthPlanRewards.Show(index));
        }
        else
        {
            cell.ShowGoButton(() => UIGrowthPlanRewards.Show(index));
        }
    }
}
