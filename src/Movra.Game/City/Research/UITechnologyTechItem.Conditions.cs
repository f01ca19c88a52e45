/*
 * Turns the row of the next level into a list of requirements and shows it. Conditions yields them
 * in a fixed order: running research, institute level, resources, then technologies.
 * UpdateLeftInfo moves the unmet ones to the top and keeps them in m_unmet, whose indexes
 * therefore match the first rows of the list. ShowRedItem depends on that match to find the row to
 * highlight. GetUpgradeAction picks the button for the institute's level by the state of its
 * upgrade.
 */
namespace Movra.Game;

// Lists what the next level requires. Unmet requirements come first, each with a button that helps to meet it.
public partial class UITechnologyTechItem
{
    private const string RedTag = "[FC2B2A]", GoToSprite = "btn_hongdihuangjiantou",
        SpeedUpSprite = "btn_lvdihuangjiantou",
        HelpSprite = "btn_zidibangzhu";
    private const float FlashSeconds = 0.5f;

    /// <summary>
    /// Unmet requirements in the order of their rows. Replaced together with the list in
    /// UpdateLeftInfo; changing the order of one alone would make ShowRedItem highlight the wrong
    /// row.
    /// </summary>
    private List<Condition> m_unmet = [];

    private XList ConditionList => xWidget<XList>("DemandInfo/list");

    private static long Owned(string resource) => City.SelfRes.GetInt64(resource);

    private void UpdateLeftInfo(JsonTree? next)
    {
        // False sorts before true and OrderBy is stable, so each group keeps its order: unmet
        // research, met level, unmet resource become research, resource, level. A null row means
        // there is no next level and gives an empty list.
        var conditions = next is null ? [] : Conditions(next).OrderBy(static condition => condition.IsMet).ToList();
        m_unmet = conditions.FindAll(static condition => !condition.IsMet);
        SetActive("DemandInfo", next is not null);
        SetActive("LimitInfo", next is null);
        xLabel("LimitInfo").SetTextKey(m_isOwnUpgrade ? "Maincity_66" : "castle_tipsB3");
        ConditionList.Fill(conditions, static (row, condition) =>
        {
            var (icon, button) = (row.GetWidget<Sprite>("icon"), row.FindWidget<Button>("AddResBtn"));
            icon.SetSpriteName(condition.Icon);
            if (!condition.IsResource)
                icon.Color = Color.White;
            // A resource shows the shortage in its amount, so its name stays without the red tag.
            row.SetText("need", (condition.IsMet || condition.IsResource ? "" : RedTag) + condition.Text);
            row.SetText("amount", condition.Amount);
            row.SetActive("knob", !condition.IsMet);
            button.SetButtonSpriteName(condition.IsMet ? "image_dui" : condition.ButtonSprite);
            button.SetListener(condition.IsMet ? null : condition.Tap);
        });
        // Row 0 is the running research here: Conditions yields it first and as unmet, and the
        // stable sort leaves it there. A requirement yielded before it could take over the
        // countdown.
        if (next is not null && ResearchSecondsLeft > 0)
            ConditionList[0].GetWidget<XCountdown>("time").StartCountdown(ResearchSecondsLeft, CloseInstitute);
    }

    private IEnumerable<Condition> Conditions(JsonTree next)
    {
        // Copied so that the button opens the technology that was shown, even if the building's
        // data has changed by the time of the tap.
        var researchedId = m_upgrading_tech_id;
        var buildingType = Building.GetString("build_id");
        if (ResearchSecondsLeft > 0)
            yield return new(
                researchedId, ResearchName, false, SpeedUpSprite, () => TryShow(researchedId, m_build_idu));
        // A missing or zero level adds no requirement.
        if (next.GetInt("up_need_buildlv") is > 0 and var level)
        {
            var (button, tap) = GetUpgradeAction();
            yield return new(
                "Mini" + buildingType, $"{BuildingScreens.Title(buildingType)} Lv.{level}",
                Building.GetInt("build_lv") >= level,
                button, tap);
        }
        foreach (var (code, amount) in next.GetAmounts("need_res"))
        {
            // Only the owned part turns red. With 50 owned of 200, the amount is
            // "[FC2B2A]50[-]/200"; with 300 owned it is "300/200".
            var isMet = Owned(code) >= amount;
            yield return new(code, Text("item_name_" + code), isMet, "btn_hongdijiahao",
                () => UIUseResourceItems.ShowUI(code, amount),
                $"{(isMet ? "" : RedTag)}{Owned(code):N0}{(isMet ? "" : "[-]")}/{amount:N0}");
        }
        // Without level data the comparison with null is false, so the technology counts as unmet.
        foreach (var (id, requiredLevel) in next.GetAmounts("need_tech"))
            yield return new(id, $"{TechRules.NameOf(id)} Lv.{requiredLevel}",
                City.techView?.GetInt(id) >= requiredLevel, GoToSprite,
                () => TryShow(id, m_build_idu));
    }

    /// <summary>
    /// The speed-up case also needs the queue entry for its times. Without one it falls through to
    /// the default, which opens the upgrade panel.
    /// </summary>
    private (string Button, Action Tap) GetUpgradeAction() => City.GetUpgradeBuildBtnState(m_build_idu) switch
    {
        UpgradeButtonState.SpeedUp when City.GetBuildQueueData(m_build_idu) is { } queue =>
            (SpeedUpSprite, () => BuildingScreens.ShowSpeedUpItems(this, m_build_idu, queue.GetInt("start_time"),
                queue.GetInt("time"), Draw)),
        UpgradeButtonState.Free =>
            (XQueueCell.FreeSprite,
                () => City.FreeBuildBuilding(m_build_idu, Building.GetInt("build_lv"), 1, WhileOpen(_ => Draw()))),
        UpgradeButtonState.Help =>
            (HelpSprite, () => City.HelpBuildingRequest(m_build_idu, "1", WhileOpen(_ => Draw()))),
        UpgradeButtonState.JoinUnion => (HelpSprite, static () => UIStrongestUnionJoin.Show(true)),
        _ => (GoToSprite, OpenInstituteUpgrade),
    };

    private void OpenInstituteUpgrade()
    {
        ZubCityController.ShowBuildUpgradePanel(m_build_idu);
        CloseInstitute();
    }

    /// <summary>Briefly highlights an unmet requirement.</summary>
    private void ShowRedItem(Condition missing)
    {
        // Works only for a requirement in m_unmet; for others IndexOf returns -1, which is no row.
        var highlight = ConditionList[m_unmet.IndexOf(missing)].Object.Need("red");
        highlight.SetActive(true);
        DelayCall(FlashSeconds, _ =>
        {
            // The row can be destroyed before the delay ends, for example when the screen closes,
            // so it is checked before use.
            if (highlight != null)
                highlight.SetActive(false);
        }, "Error From UITechnologyTechItem.ShowRedItem, ");
    }

    /// <param name="Amount">The owned and the required amount, for resources only.</param>
    private sealed record Condition(string Icon, string Text, bool IsMet, string ButtonSprite, Action Tap,
        string Amount = "")
    {
        /// <summary>
        /// Resource amounts contain at least the slash, so an empty amount identifies the other
        /// kinds.
        /// </summary>
        public bool IsResource => Amount.Length > 0;
    }
}
