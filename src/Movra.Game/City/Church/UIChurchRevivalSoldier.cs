/*
 * Lets the player choose fallen soldiers and revive them with holy water. Show has
 * ZubChurchController fetch the church's state before the screen opens; UpdateUI copies that state
 * into the fields, fills the list and preselects what the water can pay for. Between redraws,
 * SmartUpdate raises the copied water locally. Revive sends the choice through the controller,
 * which stores the reply before UpdateUI reads it again.
 */
namespace Movra.Game;

/// <summary>The church's screen, where holy water revives fallen soldiers.</summary>
public class UIChurchRevivalSoldier : TroopScreen
{
    private const string WaterItem = "WATER";

    /// <summary>
    /// Starts as the server's last reported amount and is then raised by SmartUpdate, so it can run
    /// ahead of Church.SoulWater until the next UpdateUI.
    /// </summary>
    private int m_curWaterNum;
    private int m_lastWaterTime;
    /// <summary>
    /// The lesser of the church's capacity and what the waiting souls need, so collecting can stop
    /// below the capacity that UpdateTopView shows.
    /// </summary>
    private int water_limit;

    private static ZubChurchController Church => Player.Need<ZubChurchController>();

    private XTroopChoice Choice => xWidget<XTroopChoice>("Choice");

    private Toggle SelectAll => xWidget<Toggle>("dismissToggle");

    private int totalNeedWater =>
        JsonTree.ToID_CountArray(Choice.Chosen).Sum(static kind => ZubChurchController.WaterCost(kind.id, kind.count));

    public static void Show(string slotId)
    {
        var features = Player.GetFeatureController();
        if (features.CheckFeatureIsUnlock(ZubChurchController.BuildingType))
            Church.GetChurchInfo(_ =>
                UIMgr.instance.ShowUI("ChurchRevivalSoldierUI", JsonTree.Create("build_idu", slotId)));
        else
            ShowMessage(features.GetUnlockTip(ZubChurchController.BuildingType));
    }

    [Callable]
    public void UpdateUI()
    {
        (m_lastWaterTime, m_curWaterNum, water_limit) = (Church.StartTime, Church.SoulWater, Church.WaterCap);
        // The order decides who gets water first in SelectSoulByWater: the highest grade, and
        // within a grade the lowest type.
        var souls = Church.SoulSoldierList.Select(static kind => new ID_Count(kind.Key, kind.Value))
            .OrderByDescending(static kind => TroopTable.Row(kind.id).GetInt("grade"))
            .ThenBy(static kind => TroopTable.Row(kind.id).GetInt("type")).ToList();
        var waiting = souls.Sum(static kind => kind.count);
        var capacity = BuildingEffect.GetInt("soldier_soul_limit");
        SetText("totalSoul",
            $"{Text("church_num_soul")}{LocalizationMgr.FormatNumberByResource(waiting)}/{LocalizationMgr.FormatNumberByResource(capacity)}");
        Choice.Fill(souls, _ => UpdateReviveButton(),
            kind => UIDeleteSoldier.Show(kind.id, kind.count, UpdateUI, UIDeleteSoldier.Souls));
        SetActive("Tip", Choice.IsEmpty);
        SelectAll.SetSilently(false);
        // Needs the filled list and the copied water; UpdateReviveButton follows because the cost
        // depends on this selection.
        SelectSoulByWater(souls);
        UpdateTopView();
        UpdateReviveButton();
        UpdateUseBtn();
    }

    protected override void OnStart()
    {
        base.OnStart();
        StartSmartUpdate();
        RedrawOn(UpdateUseBtn, BagPath);
        RedrawOn(() => Choice.RefillKeepingSelection(UpdateUI), "churchView.soul_list");
        OnTap("ReviveBtn", Revive);
        OnTap("DetailBtn", static () => UIRule.Show(RULE_TYPE.COMMON, Text("church_rule1"), "word_ruleDescription"));
        SelectAll.Handlers.Add(Choice.ChooseAll);
        UIMgr.instance.eventService.SetEventListener("build_complete", this, e =>
        {
            if (e.ps.GetString("idu") == m_build_idu)
                UpdateUI();
        });
    }

    protected override void Draw() => UpdateUI();

    protected override void SmartUpdate()
    {
        // An increase needs more than 60 seconds since the last one and stops at the limit: with
        // 95 water, a speed of 10 and a limit of 100, it adds 5.
        if (m_curWaterNum >= water_limit || Now <= m_lastWaterTime + ZubChurchController.WaterIntervalSeconds)
            return;
        (m_curWaterNum, m_lastWaterTime) =
            (Math.Min(water_limit, m_curWaterNum + BuildingEffect.GetInt("gather_spd")), Now);
        UpdateTopView();
        UpdateReviveButton();
    }

    /// <summary>Selects as many soldiers as the holy water can revive, from the top of the list.</summary>
    private void SelectSoulByWater(List<ID_Count> souls)
    {
        var water = m_curWaterNum;
        foreach (var kind in souls)
        {
            var waterPerSoldier = ZubChurchController.WaterCost(kind.id, 1);
            // Only whole soldiers count, and unused water passes to the next kind. With 100 water,
            // 2 soldiers at 30 take 60; of 5 at 15, 40 / 15 gives 2, leaving 10. A kind without a
            // cost is chosen in full, which also avoids dividing by zero.
            var count = waterPerSoldier > 0 ? Math.Min(kind.count, water / waterPerSoldier) : kind.count;
            Choice.Choose(kind.id, count);
            water -= count * waterPerSoldier;
        }
    }

    private void UpdateTopView()
    {
        var limit = BuildingEffect.GetInt("water_limit");
        SetText("LimiteNum", limit);
        // Compares with water_limit, not the capacity: if the souls need 300 and the church holds
        // 1000, the speed shows 0 from 300 water on.
        SetText("SpeedNum", $"{(m_curWaterNum < water_limit ? BuildingEffect.GetInt("gather_spd") : 0)}/m");
        SetText("CurWater", NumberFormat.Fraction(m_curWaterNum, limit));
        xWidget<XSmoothSlideBar>("orb").SetTargetValue(TroopTable.Ratio(m_curWaterNum, limit), true);
    }

    private void UpdateReviveButton()
    {
        var cost = totalNeedWater;
        SetText("WaterNum", NameValue("word_HolyWater",
            $"{m_curWaterNum:N0} / {(m_curWaterNum < cost ? $"[C83B3B]{cost:N0}[-]" : $"{cost:N0}")}"));
        // Too little water only turns the cost red; the button stays enabled, and Revive then
        // shows a message instead of sending the request.
        xButton("ReviveBtn").SetEnabled(Choice.TotalChosen > 0);
    }

    private void UpdateUseBtn()
    {
        // Offers the smallest of the items that the player owns.
        var waterItem = Items.GetBagItemsByType((int)enItemType.HOLY_WATER).MinBy(static row => row.GetInt("sort"));
        // Without holy water in the bag, the button changes its sprite and offers WaterItem.
        xButton("UseBtn").SetButtonSpriteName(waterItem is null ? "btn_hongdijiahao" : "btn_lvdijihao");
        Items.UseOrBuyGift(xSubObject("UseBtn"), waterItem?.GetString("id") ?? WaterItem, "water", WhileOpen(reply =>
        {
            if (reply.GetInt("state") != 1)
                UpdateUI();
        }));
    }

    private void Revive()
    {
        if (m_curWaterNum < totalNeedWater)
        {
            ShowMessage("church_lack_HolyWater");
            return;
        }
        Church.SurviveSoldier(Choice.Chosen, WhileOpen(_ =>
        {
            ShowMessage("church_suc_revive");
            UpdateUI();
        }));
    }
}
