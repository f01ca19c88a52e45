namespace Movra.Game;

// What is sold for money: month cards, surprise boxes and the growth plan.
public partial class UIWelfareActivity
{

    private void UpdateMonthInfo(JsonTree reply)
    {
        var view = xSubObject("MonthCardInfo");
        view.List("list").Fill(
            reply.Branch("month_card_list").Branches()
                .OrderBy(static card => (card.Row.GetInt("is_get"), card.Row.GetInt("can_buy"), card.Key.AsNumber())),
            (cell, card) => UpdateMonth(cell, card.Row, card.Key));
        if (m_extPara?.GetString("monthCardId") is { Length: > 0 } id && view.FindDeep("list/" + id) is { } wanted)
            view.GetWidget<ScrollView>("ScrollView").Show(wanted, instant: true);
    }

    private void UpdateMonth(SceneObject obj, JsonTree data, string paymentId)
    {
        var pack = Table("payment_pc_h5", paymentId);
        var left = data.GetInt("end_time") - Now;
        var type = data.GetString("list.background_key") == "month1"
            ? ZubActivityController.FirstCard
            : ZubActivityController.OtherCard;
        var goods = string.Join(Text("month_separator"),
            pack.Goods("item").Select(static item => $"{ItemName(item.id)}*{item.count}"));
        obj.Name = paymentId;
        obj.GetComponent<Sprite>().SetSpriteName(pack.GetString("card", "card_blue"));
        obj.GetWidget<Sprite>("Icon").SetSpriteName(pack.GetString("icon", "prop_crown"));
        obj.Put("cardName", Text(pack.GetString("name")));
        obj.ShowGoods("rewardList", pack.Goods("item"));
        obj.OnTap("CardDetailBtn", () => UIMgr.instance.ShowMessageBox(Fact("month_tips2", goods)));
        obj.Put("ImmediateRewards", left > 0 ? ""
            : Text("month_at_once", Figures.Grouped(pack.GetInt("diamond")),
                Figures.Grouped(pack.GetInt("usual_giving_diamond")), Figures.Grouped(pack.GetInt("score"))));
        obj.RunClock("BuyAgainInfo", left, RefreshView, "word_validityPeriod");
        if (ZubActivityController.IsCardDue(data))
            obj.OfferClaim(() => Activities.TakeRewards(type, Refresh, paymentId), "BuyBtn");
        else if (left < 1)
            obj.Offer("BuyBtn", "btn_chengse", PriceOf(pack), () => Buy(paymentId));
        else
            obj.OfferNothing(Text("word_aReceive"), "BuyBtn");
    }

    private void UpdateRandomInfo(JsonTree reply)
    {
        var packs = Activities.GetRandomItems();
        var left = reply.GetInt("rand_gift_data.last_time");
        if (packs.Count == 0 || left < 1)
        {
            CloseUI();
            return;
        }
        Object.RunClock("clock", left, CloseUI);
        UpdateRandomBox(packs, Math.Min(m_box ?? GlobalManager.random.Next(packs.Count), packs.Count - 1));
    }

    private void UpdateRandomBox(List<JsonTree> canBuys, int index)
    {
        m_box = index;
        var view = xSubObject("RandomInfo");
        var pack = canBuys[index];
        Put("PromptDes",
            Text("D_payment_tips5", Figures.Grouped(pack.GetInt("diamond") + pack.GetInt("usual_giving_diamond")),
                Figures.Grouped(pack.GetInt("item_diamond_value"))));
        view.Put("diamond", pack.GetInt("diamond"));
        view.Put("givingDiamond", $"+{pack.GetInt("usual_giving_diamond"):N0} ({Text("word_freeofcharge")})");
        var list = view.List("random_list");
        list.Fill(pack.Goods("item"), static (row, item) =>
        {
            row.ShowGood(item);
            row.Put("name", ItemName(item.id));
        });
        var points = list.AddElement(true)!.Object;
        points.GetWidget<XZubViewBox>("vb").SetIcon("icon_vipjifen", pack.GetInt("score"));
        points.Put("name", Text("word_VIPPoints"));
        view.Put("originalPrice", $"[s]{PayController.GetPrice(PaymentPriceType.original_price, pack)}[/s]");
        view.Put("price", PriceOf(pack));
        view.Put("page", $"{index + 1}/{canBuys.Count}");
        view.OnTap("btn", () => Buy(pack.GetString("id")));
        view.OnTap("preBtn", () => UpdateRandomBox(canBuys, index - 1));
        view.OnTap("nextBtn", () => UpdateRandomBox(canBuys, index + 1));
        view.GetWidget<Button>("preBtn").SetUsable(index > 0);
        view.GetWidget<Button>("nextBtn").SetUsable(index < canBuys.Count - 1);
    }

    private void UpdateGrowthPlanInfo(JsonTree plan)
    {
        var view = xSubObject("GrowthPlanInfo");
        var pack = Table("payment_pc_h5", GrowthPlanId);
        var isBought = plan.GetInt("payment") == 1;
        view.Put("Discount", $"{(int)(pack.Exact("original_price") * 100 / pack.Exact("price")):N0}%");
        Put("PromptDes", Text("growth_plan_brings",
            Figures.Grouped(pack.GetInt("diamond")), Figures.Grouped(pack.GetInt("usual_giving_diamond"))));
        Object.RunClock("clock", isBought ? 0 : Activities.GrowthPlanSaleSeconds, CloseUI);
        view.Offer("BuyBtn", "btn_chengse", PriceOf(pack), static () => Buy(GrowthPlanId));
        view.Reveal("BuyBtn", !isBought);
        var steps = Activities.GrowthPlan.Branches().Where(step => plan.GetInt("status.list." + step.Key) != 1
            || Activities.HasFreeGrowthRewards && plan.GetInt("freeStatus.list." + step.Key) != 1).ToList();
        view.Reveal("GetAllReward", steps.Count == 0);
        view.List("list").Fill(steps, (cell, step) =>
            UpdateGrowthCell(cell, step.Key.AsNumber(), step.Row, isBought,
                plan.GetInt("freeStatus.list." + step.Key) != 1));
    }

    private void UpdateGrowthCell(SceneObject cell, int index, JsonTree row, bool isBought, bool isFreeLeft)
    {
        var hasFree = Activities.HasFreeGrowthRewards;
        var city = Player.GetZubCityController();
        cell.ShowGoal(Text("NewKingdom_Tasks_3", row.GetInt("maincity")), row.Goods("reward"));
        cell.Reveal("free", hasFree);
        if (hasFree)
        {
            cell.Need("freeItem").ShowGood(row.Goods("free_reward")[^1]);
            cell.Reveal("freeHook", !isFreeLeft);
        }
        var isReached = city.castleLevel >= row.GetInt("maincity");
        if (!isBought && !hasFree)
        {
            cell.OfferNothing(Text(isReached ? "word_receive" : "word_goTo"));
        }
        else if (!isReached)
        {
            cell.OfferWay(() =>
            {
                CloseUI();
                ZubCityController.ShowBuildUpgradePanel(city.GetBuildIduById("B1"));
            });
        }
        else if (isBought)
        {
            cell.OfferClaim(() => Activities.GetGrowthPlanReward(index, hasFree && isFreeLeft, true, Refresh));
        }
        else if (isFreeLeft)
        {
            cell.OfferClaim(() => UIGrowthPlanRewards.Show(index));
        }
        else
        {
            cell.OfferWay(() => UIGrowthPlanRewards.Show(index));
        }
    }
}
