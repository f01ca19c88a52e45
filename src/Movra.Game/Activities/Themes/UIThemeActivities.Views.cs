using static Movra.Game.ThemeType;

namespace Movra.Game;

// The tabs that aren't games: tasks, shops and offers.
public partial class UIThemeActivities
{
    private const int Claimed = 2, MaxFullSizeGoods = 5;

    private XUIEventCallback RedrawCallback => WhileOpen(_ => RefreshView());

    private void UpdateTask()
    {
        ShowActivitiesView("Activities");
        xSubObject("Activities").ScrollToStart("ScrollView");
        UpdateTaskList();
        Object.StartThemeCountdown(CloseUI, UpdateTaskList);
    }

    private void UpdateTaskList() => List("ActivitiesList").Fill(
        TabData.SubTree("task").SubTrees().OrderBy(static task => task.Row.GetInt("fn") == Claimed),
        (row, task) => UpdateTaskItem(row, task.Key, task.Row));

    private void UpdateTaskItem(SceneObject row, string index, JsonTree task)
    {
        var (type, progress, goal, reward) =
            (_tab, TabData.GetInt("num"), task.GetInt("condition"), task.Goods("reward"));
        row.ShowGoal(Text("theme_task_need_" + type, $"{goal:N0}"), reward, progress, goal);
        row.Need("rewardList").SetScale(Math.Min(1f, (float)MaxFullSizeGoods / Math.Max(1, reward.Count)));
        if (task.GetInt("fn") == Claimed)
            row.SetActive("Hook", true);
        else if (progress >= goal)
            row.ShowClaimButton(() => Activities.GetThemeActivitiesRewards(type, index, RedrawCallback));
        else if (ThemeViews.IsRewardStage)
            row.SetActive("TaskEnd", true);
        else if (type != "6")
            row.ShowGoButton(() => GotoOtherView(type));
    }

    private void GotoOtherView(string type)
    {
        if (type == "22" && Player.FindFeatureController() is { } features && !features.CheckFeatureIsUnlock("B33"))
        {
            ShowMessage(features.GetUnlockTip("B33"));
            return;
        }
        CloseUI();
        Action? open = type switch
        {
            "1" => UILevel.Show,
            "2" or "3" or "4" or "7" => static () => UIWorldMap.Show(null),
            "5" => static () => GoToBarracks("B7", "B8", "B9", "B10"),
            "8" when Player.GetUnionController().isJoinUnion => UIStrongestUnionHelpFunction.Show,
            "8" => static () => UIStrongestUnionJoin.Show(false),
            "19" => UIStoredValueNew.Show,
            "22" => UILover.Show,
            "23" or "24" => () => UIPubLottery.Show(type == "23" ? 0 : 1),
            _ => null,
        };
        open?.Invoke();
    }

    private void UpdateThemeStore()
    {
        var type = _tab;
        var (currency, owned) = type == ParkStore
            ? (TabData.GetString("consume_item_id"), TabData.GetInt("consume_item_num"))
            : (_theme.GetString("theme_item_id"), _theme.GetInt("theme_item_num"));
        ShowActivitiesView("Store");
        Object.SetThemeIcon("StoreItem", currency);
        SetText("StoreItemNum", $"{owned:N0}");
        List("StoreList").Fill(TabData.SubTree("task").SubTrees(), (card, offer) =>
        {
            var (goods, price, limit) =
                (offer.Row.Goods("sell_item")[0], offer.Row.Goods("consume_item")[0], offer.Row.GetInt("limit"));
            var left = Math.Max(0, limit - offer.Row.GetInt("buy_num"));
            card.Need("vb").ShowItem(goods);
            card.SetText("nameLabel", ItemName(goods.id));
            card.GetWidget<Label>("nameLabel").Color = XColorTable.ItemQualityToColor(
                Table("item", goods.id).GetInt("quality"));
            card.SetText("convertTime", $"[6CD14F]({(left > 0 ? "" : "[EF7865]")}{left}/{limit})");
            card.Need("buyBtn").SetThemeIcon("Icon", price.id);
            card.SetText("Price", price.count);
            card.OnTap("buyBtn", () =>
            {
                if (left < 1)
                    ShowMessage(Text("msg_code_324"));
                else if (owned < price.count)
                    ShowMessage(
                        Text("activity_currency_tips", ItemName(currency), NumberFormat.Grouped(price.count - owned)));
                else
                    Activities.BuyThemeStoreItem(type, offer.Key, RedrawCallback, price.count, 1);
            });
        });
        Object.StartCountdownUntil(_theme.GetInt("reward_time"), CloseUI);
    }

    private void UpdateFestivalSpecials()
    {
        var type = _tab;
        ShowActivitiesView("FestivalSpecials");
        if (!TabData.IsSubJsonTree("task"))
            Log.Error("主题活动节日特惠没开启，但任打开");
        List("FestivalSpecialsList").Fill(TabData.SubTree("task").SubTrees(), (row, offer) =>
        {
            var (goods, bought, limit) =
                (offer.Row.Goods("item")[0], offer.Row.GetInt("buy_num"), offer.Row.GetInt("limit"));
            row.ShowGoal(ItemName(goods.id), [goods]);
            row.SetText("buyProgress", NameValue("word_purchaseTimes", NumberFormat.Fraction(bought, limit)));
            row.SetText("DiscountPrice", Text("Sdaytask_tips11", offer.Row.GetString("discount")));
            row.SetText("OriginePrice", $"[s]{offer.Row.GetInt("D_purchase"):N0}[/s]");
            row.SetText("Price", offer.Row.GetInt("D_discount"));
            row.SetText("TaskEnd", Text("Maincity_401"));
            row.SetActive("TaskEnd", bought >= limit);
            row.SetActive("buyBtn", bought < limit);
            row.OnTap("buyBtn", () => Activities.BuyFestivalSpecialsItem(type, offer.Key, RedrawCallback, 1));
        });
        Object.StartCountdownUntil(_theme.GetInt("reward_time"), CloseUI);
    }

    private void UpdateSpecialEvents()
    {
        if (TabData.GetInt("tp") is not (not 0 and var tp))
            return;
        ShowActivitiesView("SpecialEvents");
        GlobalManager.instance.LoadBundleTexture(
            xWidget<Picture>("SpecialEventsBG"), $"SpecialEvents_{tp}",
            $"texture/activity/themeActivities/SpecialEvents_{tp}");
        SetText("SpecialEventsDes", Text($"theme_special_{tp}"));
    }

    private void UpdateResWelfareEvent()
    {
        var (start, end) = (TabData.GetInt("start_time"), TabData.GetInt("end_time"));
        ShowActivitiesView("ResWelfare");
        Object.SetThemeIcon("EventsBG", "image_ziyuandafangsong");
        SetText("CountDownDes", Text(Now < end ? "theme_welfare" : "activity_alreadyEnd"));
        Object.StartCountdown(
            "clock", (Now < start ? start : end) - Now, UpdateResWelfareEvent,
            Now < start ? "activity_tips3" : "personal_activity_3");
    }
}
