namespace Movra.Game;

/// <summary>Shows one talent and lets the player spend points on it.</summary>
public class UIUpgradeTech : TalentScreen
{
    private string m_type => Args.GetString("type");

    private string m_techId => Args.GetString("techName");

    private (string Id, int Level) FirstPrerequisite =>
        GetNeedTech(m_type, m_techId, LearntLevels) is { } needs && needs.GetKeys() is [var id, ..]
            ? (id, needs.GetInt(id))
            : ("", 0);

    public static void Show(string techName, string type) =>
        UIMgr.instance.ShowUI("UpgradeTechUI", JsonTree.Create("techName", techName, "type", type));

    /// <summary>
    /// Returns the talents that a talent's next level requires, with their levels; null if it requires none.
    /// </summary>
    public static JsonTree? GetNeedTech(string type, string id, JsonTree? levels) =>
        GetLevelRows(type, id).Level(levels?.GetInt(id) ?? 0)?.GetSubJsonTree("need_tech");

    /// <summary>Whether a talent can be learnt. Meeting any one of its prerequisites is enough.</summary>
    public static bool ReturnIsUpgrade(JsonTree? needTech, JsonTree? levels) =>
        needTech is null || needTech.GetKeys().Exists(id => levels?.GetInt(id) >= needTech.GetInt(id));

    public static bool LordTechIsUnLock(string type, string id, JsonTree? levels) =>
        ReturnIsUpgrade(GetNeedTech(type, id, levels), levels);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "genius_point", "genius");
        OnTap("DetailBtn", () => UILordTechDetail.Show(m_type, m_techId));
        OnTap("UpgradeBtn", () => Talents.StudyGenius(m_type, m_techId, PlayLearntSound));
        OnTap("FullLevelBtn", () => Talents.FullLevelGenius(m_type, m_techId, "1", reply =>
        {
            PlayLearntSound(reply);
            CloseUI();
        }));
        OnTap("UnLockBtn", () =>
        {
            if (LordTechIsUnLock(m_type, FirstPrerequisite.Id, LearntLevels))
                Talents.UnlockStudyGenius(m_type, m_techId, "1", PlayLearntSound);
            else
                ShowMessage("lord_talents_10");
        });
    }

    protected override void Draw()
    {
        var (rows, level) = (GetLevelRows(m_type, m_techId), LearntLevels?.GetInt(m_techId) ?? 0);
        var (row, next, isOpen) =
            (rows.Level(level), rows.Level(level + 1), LordTechIsUnLock(m_type, m_techId, LearntLevels));
        xWidget<XLordTechItem>("TechItem").SetInfo(m_techId, rows, City, LearntLevels, 0);
        SetText("GeniusPointNum", Store.GetInt("genius_point"));
        SetText("GeniusPointNumAll", rows.Count - 1 - level);
        SetText("desc", Text(row?.GetString("describe_key") ?? ""));
        SetText("CurEffect", next is null
            ? "" : Text("lord_talents_6") + TechRules.FormatPercent(Effects(next).LastOrDefault()));
        SetText("CumulativeEffect", Text("lord_talents_5") + TechRules.FormatPercent(Effects(row).Sum()));
        SetActive("CumulativeEffect", isOpen);
        SetActive("LockTip", !isOpen);
        SetActive("UnLockBtn", !isOpen);
        SetActive("UpgradeBtn", isOpen && next is not null);
        SetActive("FullLevelBtn", isOpen && next is not null);
        SetActive("LimitIcon", isOpen && next is null);
        if (!isOpen)
            SetText("LockTip", (LordTechIsUnLock(m_type, FirstPrerequisite.Id, LearntLevels) ? "[FFE5C4]" : "[FC2B2A]")
                + Text("Maincity_259", Text("genius_name_" + FirstPrerequisite.Id), FirstPrerequisite.Level));
        PointAtTaskTarget();
    }

    private void PointAtTaskTarget()
    {
        if (TaskManager.instance.waitTask is not { type: (int)TASK_SUB_TYPE.TALENT_LV } task)
            return;
        TaskManager.instance.waitTask = null;
        if (task.target == m_techId && xSubObject("UpgradeBtn").ActiveInHierarchy)
            PointAt("UpgradeBtn", ArrowDirection.BUTTOM);
    }

    private static void PlayLearntSound(JsonTree _) =>
        UIMgr.instance.PlaySound("sound/building_UP_public", "Voice_Building_Task2");
}
