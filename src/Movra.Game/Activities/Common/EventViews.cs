namespace Movra.Game;

/// <summary>Fills the template parts that the event screens share.</summary>
internal static class EventViews
{
    private static readonly string[] s_medals = ["1st", "2nd", "3rd"];

    /// <summary>Shows an event's background and its title picture, which depends on the player's language.</summary>
    public static void ShowBanner(this SceneObject parent, string key)
    {
        parent.GetWidget<Picture>("TextureBg").Texture = ResourceManager.LoadTexture("texture/activity/" + key);
        parent.GetWidget<Picture>("lettering").Texture = ResourceManager.LoadTexture(
            Localization.Get("event_lettering") + key);
    }

    /// <summary>Starts the countdown of a clock. Hides the clock when no time is left.</summary>
    public static void StartCountdown(this SceneObject parent, string clock, int seconds, StdCallbackFunc? ended = null,
        string? caption = null)
    {
        var clockObject = parent.Need(clock);
        var countdown = clockObject.GetWidget<XCountdown>("time");
        clockObject.SetActive(seconds > 0);
        countdown.before_string = caption is null ? "" : Localization.Get(caption) + " ";
        if (seconds > 0)
            countdown.StartCountdown(seconds, XCountdown.GetModeBySeconds(seconds), () =>
            {
                clockObject.SetActive(false);
                ended?.Invoke();
            });
        else
            countdown.StopCountDown();
    }

    public static void ShowGoods(this SceneObject parent, string list, IEnumerable<ID_Count> goods) =>
        parent.List(list).Fill(goods, static (box, item) => box.ShowItem(item));

    /// <summary>Shows up to three of the rewards that an event can bring.</summary>
    public static void ShowSampleRewards(this SceneObject parent, string key) =>
        parent.ShowGoods("rewardList",
            ConfigManager.Row("f_activity_reward", key).Values.Take(3).Select(static id => new ID_Count($"{id}", 1)));

    public static void ShowItem(this SceneObject box, ID_Count item) =>
        box.NeedInChildren<XZubViewBox>().SetItem(item.id, item.count, true, true);

    public static void ShowRequiredItem(this SceneObject box, ID_Count required, int owned)
    {
        box.ShowItem(required);
        box.NeedInChildren<XZubViewBox>().SetLblText(WidgetEx.FormatOwnedAndNeeded(owned, required.count));
    }

    /// <summary>
    /// Shows a button with an image, a text and an action. Without an action, the button is grey and disabled.
    /// </summary>
    public static void ShowActionButton(this SceneObject parent, string name, string image, string text, Action? click)
    {
        var button = parent.GetWidget<Button>(name);
        button.Object.SetActive(true);
        button.SetButtonSpriteName(click is null ? "btn_grey" : image);
        button.SetText(text);
        button.Enabled = click != null;
        button.SetListener(click);
    }

    public static void ShowClaimButton(this SceneObject parent, Action claim, string name = "TakeBtn") =>
        parent.ShowActionButton(name, "btn_lvse", Localization.Get("word_receive"), () =>
        {
            UIMgr.instance.PlaySound("sound/click_finish", OtherManager.Voice_Building_Task);
            claim();
        });

    public static void ShowGoButton(this SceneObject parent, Action openTarget, string textKey = "word_goTo") =>
        parent.ShowActionButton("TakeBtn", "btn_chengse", Localization.Get(textKey), openTarget);

    public static void ShowDisabledButton(this SceneObject parent, string text, string name = "TakeBtn") =>
        parent.ShowActionButton(name, "", text, null);

    /// <summary>Fills a goal's row, except for its button.</summary>
    public static void ShowGoal(this SceneObject row, string text, IEnumerable<ID_Count> reward, int progress = 0,
        int goal = 0)
    {
        row.SetText("buyDesc", text);
        row.SetText("buyProgress",
            goal == 0 ? "" : progress < goal
            ? $"[BB0303]{progress:N0}[-]/{goal:N0}" : $"[09AC01]{goal:N0}[-]/{goal:N0}");
        row.ShowGoods("rewardList", reward);
    }

    /// <summary>
    /// Fills a chest on a progress bar. While the chest can't be opened, a tap shows the reason and its contents.
    /// </summary>
    public static void ShowChest(this SceneObject chest, int points, JsonTree reward, bool isOpened, Action? open)
    {
        chest.SetText("num", points);
        chest.SetActive("Light", open != null);
        var box = chest.GetWidget<Sprite>("RewardBoxBtn");
        box.SetSpriteName(isOpened ? "renwubaoxiang_2" : "renwubaoxiang_1");
        box.SetGrey(!isOpened && open == null);
        chest.OnTap("RewardBoxBtn", open ?? (() =>
        {
            UIMgr.instance.ShowMessage(isOpened ? "msg_code_712" : Localization.Format("Sdaytask_tips6", points));
            UISpecialReward.ShowUI(reward, null);
        }));
    }

    /// <summary>Shows a medal for rank 1, 2 or 3. Shows any other rank, or a range of ranks, as text.</summary>
    public static void ShowRank(this SceneObject row, int first, int last)
    {
        var hasMedal = first == last && first is >= 1 and <= 3;
        row.SetActive("RankNoIcon", hasMedal);
        row.SetText("RankNoLabel", hasMedal ? "" : first == last ? $"{first}" : $"{first}-{last}");
        if (hasMedal)
            row.GetWidget<Sprite>("RankNoIcon").SetSpriteName(s_medals[first - 1]);
    }

    /// <summary>Lists the rewards for each rank or range of ranks.</summary>
    public static void ShowRankRewards(this XList list, JsonTree tiers) =>
        list.Fill(tiers.SubTrees(), static (row, tier) =>
    {
        var (rank1, rank2) = (tier.Row.GetInt("rank_min"), tier.Row.GetInt("rank_max"));
        row.ShowRank(Math.Min(rank1, rank2), Math.Max(rank1, rank2));
        row.ShowGoods("Rewards", tier.Row.Goods("reward"));
    });

    public static void ShowRankedLord(this SceneObject row, JsonTree lord, string name, string subtitle, string value)
    {
        row.ShowRank(lord.GetInt("rank"), lord.GetInt("rank"));
        GlobalManager.main_actor!.GetZubPropController().ShowPortrait(
            row.GetWidget<Picture>("head"), MainActorController.GetHeadSpriteName2(lord.GetString("head")),
            lord.GetInt("p_head") == 1 ? lord.GetString("uidk") : null);
        row.SetText("Info1", Markup.Escape(name));
        row.SetText("Info2", Markup.Escape(subtitle));
        row.SetActive("Info2", subtitle.Length > 0);
        row.SetText("Info3", value);
    }
}
