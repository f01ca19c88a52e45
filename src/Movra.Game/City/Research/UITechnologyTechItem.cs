namespace Movra.Game;

/// <summary>
/// Shows one technology: its effect, the requirements of its next level, and the buttons to research it.
/// </summary>
public partial class UITechnologyTechItem : ResearchScreen
{
    private int m_price;

    private int m_techType => Args.GetInt("techType");

    private string m_techID => Args.GetString("techId");

    private JsonTree m_techCfg =>
        Args.GetSubJsonTree("techCfg") ?? ZubCityController.FindInstituteTechData(m_techID).GetSubJsonTree(m_techID)
            ?? JsonTree.Empty;

    /// <summary>Whether the technology on this screen is being researched.</summary>
    private bool m_isOwnUpgrade => ResearchSecondsLeft > 0 && m_upgrading_tech_id == m_techID;

    private bool IsTaskTarget =>
        TaskManager.instance.waitTask is { } task && FunctionItem.IsResearchTask(task) && task.target == m_techID;

    public static void Show(int techType, string techId, JsonTree techCfg, string slotId) => UIMgr.instance.ShowUI(
        "TechnologyTechItemUI",
        JsonTree.Create("techType", techType, "techId", techId, "techCfg", techCfg, "build_idu", slotId));

    /// <summary>
    /// Opens the screen for the technology with the given id. Returns false if there is no such technology.
    /// </summary>
    public static bool TryShow(string techId, string slotId)
    {
        if (techId.Length == 0 || ZubCityController.FindInstituteTechData(techId) is not { IsEmpty: false } found)
            return false;
        Show(found.GetInt("tech_type"), techId, found.GetSubJsonTree(techId)!, slotId);
        return true;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (IsTaskTarget && xSubObject("UpgradeBtn").ActiveInHierarchy)
            PointAt("UpgradeBtn", ArrowDirection.RIGHT);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // Otherwise, the institute would open this technology again instead of its categories.
        if (TaskManager.instance.waitTask is { } task && FunctionItem.IsResearchTask(task))
            TaskManager.instance.waitTask = null;
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, BuildingsPath, TechRules.LevelsPath, "user_info.score", BagPath, "update_buff", "time_buff");
        OnTap("detailBtn", () => UITechnologyTechItemDetail.Show(m_techID, m_techCfg));
        OnTap("SpeedDiamondBtn", ResearchAtOnce);
        OnTap("FreeBtn", () => FinishForFree(Draw));
        OnTap("ItemSpeedBtn", () => ShowSpeedUpItems(IsTaskTarget ? CloseInstitute : Draw));
        OnTap("UpgradeBtn", () =>
        {
            if (m_unmet is [var first, ..])
                ShowRedItem(first);
            else
                City.StudyTech(m_techType, m_techID, m_build_idu, static _ => CloseInstitute());
        });
    }

    protected override void Draw()
    {
        var level = Store.GetInt($"{TechRules.LevelsPath}.{m_techID}");
        var maxLevel = m_techCfg.Count - 1;
        var next = m_techCfg.Level(level + 1);
        var name = TechRules.NameOf(m_techID);
        SetText("title", $"{name} Lv.{level}");
        SetText("techName", name);
        xWidget<Sprite>("Icon").SetSpriteName(m_techID);
        xWidget<Sprite>("nodeFrame")
            .SetSpriteName(m_isOwnUpgrade ? "node_busy" : next is null ? "node_done" : "node_open");
        xWidget<ProgressBar>("UpgradeProgress").Value = maxLevel > 0 ? (float)level / maxLevel : 0;
        SetText("currentLevel", $"{level}/{maxLevel}");
        SetText("CurEffect", TechRules.DescribeEffect(level > 0 ? m_techCfg.Level(level) : null));
        SetText("NextEffect", TechRules.DescribeEffect(next));
        UpdateLeftInfo(m_isOwnUpgrade ? null : next);
        UpdateSliderBar(m_isOwnUpgrade ? null : next);
    }

    private void UpdateSliderBar(JsonTree? next)
    {
        var isFree = m_isOwnUpgrade && ResearchSecondsLeft <= Lord.vip_free_time;
        var countdown = xWidget<XCountdown>("TimeUpgradeProgress");
        SetActive("TimeUpgradeProgress", m_isOwnUpgrade);
        SetActive("TimeShow", next is not null);
        SetActive("Buttons", m_isOwnUpgrade || next is not null);
        SetActive("UpgradeBtn", next is not null);
        SetActive("SpeedDiamondBtn", !isFree);
        SetActive("ItemSpeedBtn", m_isOwnUpgrade && !isFree);
        SetActive("FreeBtn", isFree);
        countdown.StopCountDown();
        if (m_isOwnUpgrade)
            ShowResearchProgress(xWidget<XProgressSlideBar>("TimeUpgradeProgress"), countdown, ShowPrice, CloseUI);
        if (next is null)
            return;

        var baseSeconds = next.GetInt("need_time");
        var seconds = BuffRule.ReduceAndRound(baseSeconds, Buffs.GetTotalBuffValue(BuffKeys.SPD_TECHNOLOGY));
        SetText("OriginalTime", $"[s]{NumberFormat.Duration(baseSeconds)}[/s]");
        SetActive("OriginalTime", baseSeconds != seconds);
        SetText("RealTime", NumberFormat.Duration(seconds));
        ShowPrice((seconds <= Lord.vip_free_time ? 0 : Items.GetNeedDiamond("T", seconds))
            + next.GetAmounts("need_res")
                .Sum(static cost => Items.GetNeedDiamond(cost.Id, (int)Math.Max(0, cost.Amount - Owned(cost.Id)))));
    }

    private void ShowPrice(int price) => SetText("diamond_value", (m_price = price) < 1 ? Text("free_shop") : price);

    private void ResearchAtOnce()
    {
        if (m_unmet.Find(static condition => !condition.IsResource) is { } blocking)
        {
            ShowRedItem(blocking);
            return;
        }
        // Check the state again when the player confirms: if the research has ended by then, the same request would buy
        // the next level.
        const ZubShopController.EUseDiamondTipFlag purpose = ZubShopController.EUseDiamondTipFlag.TECH_UPGRADE;
        var price = m_price;
        if (m_isOwnUpgrade)
            ConfirmFinishPrice(() => m_isOwnUpgrade ? ResearchSecondsLeft : 0, purpose, Research, () => m_isOwnUpgrade);
        else
            ConfirmPrice(price, purpose, Research, () =>
            {
                Draw();
                return !m_isOwnUpgrade && m_price <= price;
            });

        void Research() => City.ImmediatelyStudyTech(m_techType, m_techID, m_build_idu, WhileOpen(_ =>
        {
            ShowMessage("msg_code_431");
            Draw();
        }));
    }
}
