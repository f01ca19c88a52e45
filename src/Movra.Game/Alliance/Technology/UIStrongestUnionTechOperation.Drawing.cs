/*
 * Redraws the whole operation screen from the technology's table row, the server's data and the
 * state that GetState works out. The header is common to all states, and below it one panel shows
 * what can be done in the current state. Panels that wait for something, such as the end of
 * research, call Reload when the time is up. The server's answer then changes "groupTech", which
 * runs UpdateUI again and can lead to another state.
 */
namespace Movra.Game;

// Draws the technology. Each of its states has a separate panel.
public partial class UIStrongestUnionTechOperation
{
    private void UpdateUI()
    {
        // Without a row for the current level there is nothing to describe, so the screen is left
        // as it was.
        if (UnionTechUtil.GetTechItem(techid, Level) is not { } row)
            return;
        var state = GetState();
        // The panels are named after the numbers of States, for example "state4" for Lock, so
        // renumbering the enum would show the wrong panels. Max has no case below because it needs
        // no more than the header.
        foreach (var each in Enum.GetValues<States>())
            SetActive($"state{(int)each}", each == state);
        DrawHeader(row, state);
        switch (state)
        {
            case States.Donating:
                DrawDonating(row);
                break;
            case States.Lock:
                DrawRequirements(row.GetSubJsonTree(IsSkill ? "skill_unlock" : "need_tech", JsonTree.Empty));
                break;
            case States.Upgradeable:
                DrawCosts(row);
                break;
            case States.Upgrading:
                xWidget<ProgressBar>("state3").RunUntil(serverInfo.GetInt("up_tech_time"), row.GetInt("need_time"),
                    true, Reload);
                break;
            case States.Activable:
                DrawActivable(row);
                break;
            case States.Buff:
                xWidget<ProgressBar>("state7").RunUntil(serverInfo.GetInt("skill_end_time"), row.GetInt("buff_time"),
                    false, Reload);
                break;
        }
    }

    private void DrawHeader(JsonTree row, States state)
    {
        var lv = Level;
        var isRecommended = Union.IsRecommended(techid, IsSkill);
        // The step compares the current level with the next one. Skills and finished technologies
        // have no such comparison and show the text "effects" in its place.
        var (level, showsStep) = (Text("Maincity_63") + lv, !IsSkill && state != States.Max);
        xButton("btn_recommend").Enabled = !isRecommended;
        xWidget<Widget>("btn_recommend").SetGrey(!isRecommended);
        xWidget<Sprite>("Border").SetSpriteName(IsSkill ? "node_done" : "node_open");
        xWidget<Sprite>("Border/Icon").SetSpriteName(techid);
        SetBar(Object, "lv_progress", lv, UnionTechUtil.GetMaxLevel(techid));
        xLabel("title").SetTextKey(row.GetString("name_key"));
        SetActive("btn_tip", !IsSkill);
        SetActive("union_skill_tip", row.GetInt("activation") == 1 && state != States.Lock);
        SetActive("step", showsStep);
        SetActive("effects", !showsStep);
        SetText("item1/label", level);
        SetText("item1/value", $"{lv + 1}");
        SetText("effect_name", UnionTechUtil.FormatBuffKeyString(row, 1));
        SetText("item2/label", UnionTechUtil.FormatBuffValueString(row, 1));
        // At the highest level there is no next row; the formatter then returns an empty text.
        SetText("item2/value", UnionTechUtil.FormatBuffValueString(UnionTechUtil.GetTechItem(techid, lv + 1), 1));
        // Only skills list a second effect. TrimEnd removes the line breaks that missing effects
        // leave at the end.
        SetText("effects", $"{level}\n{Effect(1)}\n{(IsSkill ? Effect(2) : "")}".TrimEnd());

        string Effect(int index) =>
            $"{UnionTechUtil.FormatBuffKeyString(row, index)} {UnionTechUtil.FormatBuffValueString(row, index)}";
    }

    private void DrawDonating(JsonTree row)
    {
        var icon = IsSkill ? "icon_chongnengzhi" : "icon_kejizhi";
        var (donationsLeft, secondsToNext) = (serverInfo.GetInt("donate_num"), serverInfo.GetInt("donate_last_time"));
        // Only the first resource in "need_res" is charged, and btn_give2 checks the same entry
        // before it donates. Rows of technologies that accept donations must therefore have at
        // least one.
        var price = JsonTree.ToID_CountArray(row.GetSubJsonTree("need_res")!)[0];
        var countdown = xWidget<XCountdown>("res_buy_times");
        var isTooExpensive = Player.GetZubCityController().SelfRes.GetInt64(price.id) < price.count;
        // Skills collect energy up to "POINT_E", technologies collect points up to "POINT_T". The
        // bar and the icons switch together with them.
        SetBar(Object, "exp_progress", IsSkill ? Union.GetTechEnergyById(techid) : Union.GetTechPointById(techid),
            row.GetInt(IsSkill ? "POINT_E" : "POINT_T"));
        xWidget<Sprite>("exp_progress/Foreground").SetSpriteName(IsSkill ? "bar_gold" : "bar_blue");
        xWidget<Sprite>("points").SetSpriteName(icon);
        xWidget<Sprite>("POINT_T").SetSpriteName(icon);
        SetText("get1", row.GetString("add_POINT_T"));
        SetText("get2", row.GetString("add_POINT_P"));
        SetText("diamonds", DiamondPrice);
        SetText("resources", $"[{(isTooExpensive ? "C83B3B" : "FFE5C4")}]{price.count:N0}[-]");
        xSubObject("btn_give2").Need("icon").GetComponent<Sprite>().SetSpriteName(price.id);
        xButton("btn_give2").SetEnabled(donationsLeft > 0);
        // The countdown and the number of donations left share the label "res_buy_times", so a
        // countdown from an earlier draw must stop before the label is written.
        countdown.StopCountDown();
        countdown.stringFormatStr = Localization.Get("clanTech_tips1");
        if (donationsLeft > 0)
            SetText("res_buy_times",
                $"{donationsLeft}/{ConfigManager.Row("lord_power", "donation").GetInt("power_max")}");
        else
            countdown.RunUntil(Now + secondsToNext, null);
        // Asks for new data when the next donation becomes available, even if some are left, so
        // that the number goes up. The countdown above needs no callback of its own for this
        // reason.
        TimerMgr.instance.SetDelayTimer(this, "donations", secondsToNext, Reload);
    }

    private void DrawRequirements(JsonTree requirements) =>
        xWidget<XList>("state4").Refill(JsonTree.ToID_CountArray(requirements), (line, requirement) =>
        {
            var isReached = UnionTechUtil.IsLevelReached(requirement.id, requirement.count);
            // Names are read from the row of level 1, which each required technology must have.
            var name = Text(UnionTechUtil.GetTechItem(requirement.id, 1)!.GetString("name_key"));
            line.SetSprite("Icon", requirement.id);
            line.SetText("label",
                $"[{(isReached ? "36A756" : "FC2B2A")}]{Localization.Join(name, Text("castle_grade"))}"
                    + $"{requirement.count}[-]");
            line.SetActive("sp_finish", isReached);
            line.SetActive("goto2", !isReached);
            // Leaves this screen and lets the tree open the right tab and point at the missing
            // technology.
            line.OnTap("goto2", () =>
            {
                CloseUI();
                UIMgr.instance.OnEvent(UIStrongestUnionTech.Screen, nameof(UIStrongestUnionTech.GotoCell),
                    requirement.id);
            });
        });

    private void DrawCosts(JsonTree row)
    {
        SetText("upgrade_time", XCountdown.GetTimeString(XCountdown.MODE.H_M_S, row.GetInt("need_time"), null, null));
        var costs = JsonTree.ToID_CountArray(row.GetSubJsonTree("need_union_res", JsonTree.Empty));
        xWidget<XList>("state5").Refill(costs, static (line, cost) =>
        {
            // An amount that is too small is written in red against the cost, with a button to the
            // warehouse; an amount equal to the cost already counts as enough.
            var owned = Union.GetGroupResById(cost.id);
            line.SetSprite("Icon", UnionTexts.GetItemRow(cost.id).GetString("iconName"));
            line.SetText("label",
                owned < cost.count ? $"[FC2B2A]{owned:N0}[-]/{cost.count:N0}"
                    : $"[36A756]{NumberFormat.Fraction(owned, cost.count)}[-]");
            line.SetActive("sp_finish", owned >= cost.count);
            line.SetActive("goto2", owned < cost.count);
            line.OnTap("goto2", UIUnionWarehouse.Show);
        });
    }

    private void DrawActivable(JsonTree row)
    {
        // The label "skill_time" has two uses: during the cooldown it counts down to the moment
        // the skill can be activated, and afterwards it shows how long the effect would last. The
        // old countdown is stopped first, because it writes to the same label.
        var countdown = xWidget<XCountdown>("skill_time");
        var readyTime = serverInfo.GetInt("skill_cd_time");
        xButton("btn_activate").SetEnabled(Now >= readyTime);
        countdown.StopCountDown();
        if (Now < readyTime)
            countdown.RunUntil(readyTime, Reload);
        else
            SetText("skill_time", XCountdown.GetTimeString(XCountdown.MODE.H_M_S, row.GetInt("buff_time"), null, null));
    }
}
