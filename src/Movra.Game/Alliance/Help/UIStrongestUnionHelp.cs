/*
 * Show takes the reset time from the store or the server, loads the requests and opens the screen
 * with both as parameters. OnShow draws from those parameters; later replies are written to
 * "group.help_list", whose listener redraws from Union.group. Helping one member or all of them
 * ends in OnHelped, which shows the coins and reloads the list. When the countdown runs out, the
 * screen closes and the alliance screen is reloaded.
 */
namespace Movra.Game;

/// <summary>Lists the members' requests for help, and shows the coins that the player has earned by helping.</summary>
public class UIStrongestUnionHelp : XUnionUI
{
    private const int SoldierUpgrade = 3, MaxLevelWithoutStars = 30, StepsPerStar = 10;

    protected override bool IsForMembers => true;

    /// <param name="checkCount">Whether to show a message instead of the screen if there are no requests.</param>
    public static void Show(bool checkCount = true)
    {
        // The stored reset time serves only until it has passed; after that the alliance record is
        // fetched for the new one.
        if (Store.GetInt("group.reset_time") is var end && end >= Now)
            Show(end, checkCount);
        else
            Union.GetMyUnionInfo(reply => Show(reply.GetInt("group.reset_time"), checkCount));
    }

    /// <param name="reset_time">The time at which the limit of earned coins is reset.</param>
    /// <param name="checkCount">Whether to show a message instead of the screen if there are no requests.</param>
    public static void Show(int reset_time, bool checkCount) => Union.GetUnionHelpInfo(reply =>
    {
        // The pattern matches a missing list as well as an empty one. With nothing left to help,
        // the badge is cleared too.
        if (checkCount && reply.GetSubJsonTree("help_list") is not { IsEmpty: false })
        {
            Mail.ClearRedByType(UnionRedPoint.Help);
            ShowMessage("goddess_helpAllmembers");
        }
        else
            Open("StrongestUnionHelpUI", "reset_time", reset_time, "help_list", reply.GetSubJsonTree("help_list"));
    });

    internal static string Describe(JsonTree help)
    {
        var level = help.GetInt("lv");
        string GetName(string prefix, string key) => Text(prefix + help.GetString(key));
        // The guarded building case must stay before the unguarded one, which shows levels above
        // 30 as a star and a step. Level 31 gives 0 / 10 + 1 = 1 and 30 % 10 + 1 = 1, so "1
        // (1/10)"; level 40 gives "1 (10/10)" and level 41 "2 (1/10)". An unknown type gives an
        // empty text.
        return help.GetInt("type") switch
        {
            ZubCityController.HelpBuilding when level <= MaxLevelWithoutStars =>
                UnionTexts.Format("help_clan_1", GetName("build_name_", "build_id"), level),
            ZubCityController.HelpBuilding => UnionTexts.Format(
                "Maincity_362", GetName("build_name_", "build_id"),
                $"{(level - MaxLevelWithoutStars - 1) / StepsPerStar + 1}"
                    + $" ({(level - 1) % StepsPerStar + 1}/{StepsPerStar})"),
            ZubCityController.HelpResearch =>
                UnionTexts.Format("help_clan_2", GetName("technology_name_", "tech_id"), help.GetInt("tech_lv")),
            SoldierUpgrade =>
                $"{Localization.Join(Text("word_upgrade"), GetName("arms_name_", "soldier_id"))}{Text("Lv_tips")}{help.GetInt("soldier_lv")}",
            ZubCityController.HelpHealing => Text("word_help_soldier"),
            _ => "",
        };
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var secondsLeft = e.ps.GetInt("reset_time") - Now;
        xWidget<XCountdown>("countdown").StartCountdown(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), () =>
        {
            CloseUI();
            ReloadAllianceScreen();
        });
        // Set silently, because this only shows the saved setting and the handler bound in OnStart
        // would save it again.
        xWidget<Toggle>("cb_help_fast").SetSilently(PlayerPrefsManager.GetInt(ZubUnionController.FastHelpSetting) == 1);
        Draw(e.ps);
    }

    /// <summary>Reloads the requests for help.</summary>
    [Callable]
    public void Request() => Union.GetUnionHelpInfo(null);

    protected override void OnStart()
    {
        base.OnStart();
        // With fast set to false, the controller leaves out its own coin effect, as OnHelped plays
        // one here that ends at the coin icon.
        OnTap("HelpAllBtn", () => Union.ReqHelpAll(reply => OnHelped(reply.GetInt("help_num")), fast: false));
        OnTap("DetailBtn", static () => UITip.ShowTextTip(Text("open_shortcut_mode")));
        OnTap("DetailBtn2", static () => UIRule.Show(RULE_TYPE.UNION_HELP, "", "word_ruleDescription"));
        xWidget<Toggle>("cb_help_fast").Handlers.Add(static isOn =>
            PlayerPrefsManager.SetInt(ZubUnionController.FastHelpSetting, isOn ? 1 : 0));
        Listen("update_union_mail_num", Request);
        RedrawOn(() => Draw(Union.group), "group.help_list");
    }

    /// <summary>
    /// Soldier upgrades are identified by "soldier_id", all other work by the "idu" of its
    /// building, which the server expects as "build_idu".
    /// </summary>
    private static JsonTree CreateForm(string uidk, JsonTree help)
    {
        var form = JsonTree.Create("fid", uidk, "type", help.GetInt("type"));
        if (help.GetInt("type") == SoldierUpgrade)
            form["soldier_id"] = help.GetString("soldier_id");
        else
            form["build_idu"] = help.GetString("idu");
        return form;
    }

    private void Draw(JsonTree view)
    {
        SetBar(Object, "Progress", Store.GetInt("group.group_gold_cur"),
            Store.GetInt("group.group_gold_max", ZubUnionController.MaxCoinsPerPeriod));
        // The view is either the opening parameters or Union.group; both keep the requests under
        // "help_list", as a list for each member's uidk. They are flattened into one row per
        // request, without those that are full or expired: a member with three requests, one of
        // them at 10 of 10, gets two rows.
        var members = view.GetSubJsonTree("help_list") ?? JsonTree.Empty;
        var openRequests = members.GetKeys()
            .SelectMany(members.GetSubJsonTreeList, static (uidk, help) => (Uidk: uidk, Help: help))
            .Where(static request => request.Help.GetInt("current") < request.Help.GetInt("max")
                && Now < request.Help.GetInt("end_time")).ToList();
        SetActive("Tip", openRequests.Count == 0);
        // The player's own requests are listed too, but he can't help himself, so the button needs
        // at least one request from somebody else. The rows hide their own button by the same
        // test.
        SetActive("HelpAllBtn", openRequests.Exists(static request => request.Uidk != Lord.uidk));
        xWidget<XList>("list").Refill(openRequests, (row, request) =>
        {
            var (uidk, help) = request;
            row.SetText("name", UnionTexts.Escaped(help, "name"));
            DrawPortrait(row, "headBg", help.GetString("head"));
            row.SetText("desc", Describe(help));
            SetBar(row, "slider", help.GetInt("current"), help.GetInt("max"));
            row.SetActive("btn", uidk != Lord.uidk);
            // A reply without "group_gold" means that another member was quicker. It counts as 0
            // helps, so no coins fly, but the list is still reloaded.
            row.OnTap("btn",
                () => Union.helpOne(CreateForm(uidk, help), reply =>
                    OnHelped(reply.ContainsKey("group_gold") ? 1 : 0)));
        });
    }

    private void OnHelped(int helpCount)
    {
        var coins = xSubObject("CoinIcon");
        // Three helps, for example, show 3 * 1000 = 3000 coins. This is only the effect; the
        // stored coin numbers come from the server's reply.
        var earned = JsonTree.Create("POINT_P", helpCount * ZubUnionController.CoinsPerHelp);
        if (helpCount > 0)
            UITaskReward.ShowGetRewardsFlowToPosition(earned, UIMgr.UIWorldPosToDesktopPos(coins.GetPosition()), null,
                () =>
                {
                    UIMgr.instance.PlaySound("sound/harvest_B11", "Voice_Building_Task2");
                    coins.Need<ScaleTween>().Restart();
                });
        // Needed even after 0 helps, because the list on the screen is out of date then.
        Request();
    }
}
