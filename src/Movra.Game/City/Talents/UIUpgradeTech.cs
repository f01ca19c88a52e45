/*
 * Shows the effects, remaining levels and lock state of one talent and sends the requests to learn
 * it. The locking rules are static methods that work on the configuration rows and the learnt
 * levels passed to them: the row of the level reached so far names the prerequisites of the next
 * one. Draw uses these rules to choose the visible buttons, and runs again when points or learnt
 * levels change in the store.
 */
namespace Movra.Game;

/// <summary>Shows one talent and lets the player spend points on it.</summary>
public class UIUpgradeTech : TalentScreen
{
    private string m_type => Args.GetString("type");

    private string m_talentId => Args.GetString("techName");

    /// <summary>
    /// Takes the first key of need_tech, although meeting another prerequisite would unlock the
    /// talent as well. Without prerequisites the result is an empty id and level 0.
    /// </summary>
    private (string Id, int Level) FirstPrerequisite =>
        GetNeedTech(m_type, m_talentId, LearntLevels) is { } needs && needs.GetKeys() is [var id, ..]
            ? (id, needs.GetInt(id))
            : ("", 0);

    public static void Show(string talentId, string type) =>
        UIMgr.instance.ShowUI("UpgradeTechUI", JsonTree.Create("techName", talentId, "type", type));

    /// <summary>
    /// Returns the talents that a talent's next level requires, with their levels; null if it requires none.
    /// </summary>
    public static JsonTree? GetNeedTech(string type, string id, JsonTree? learntLevels) =>
        GetLevelRows(type, id).Level(learntLevels?.GetInt(id) ?? 0)?.GetSubJsonTree("need_tech");

    /// <summary>Whether a talent can be learnt. Meeting any one of its prerequisites is enough.</summary>
    public static bool ReturnIsUpgrade(JsonTree? prerequisites, JsonTree? learntLevels) =>
        prerequisites is null
        || prerequisites.GetKeys().Exists(id => learntLevels?.GetInt(id) >= prerequisites.GetInt(id));

    /// <summary>
    /// The answer can change with each level learnt: at level 2 the need_tech of that level's row
    /// counts, and a row without one leaves the talent open.
    /// </summary>
    public static bool LordTechIsUnLock(string type, string id, JsonTree? learntLevels) =>
        ReturnIsUpgrade(GetNeedTech(type, id, learntLevels), learntLevels);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "genius_point", "genius");
        OnTap("DetailBtn", () => UILordTechDetail.Show(m_type, m_talentId));
        OnTap("UpgradeBtn", () => Talents.StudyGenius(m_type, m_talentId, PlayLearntSound));
        OnTap("FullLevelBtn", () => Talents.FullLevelGenius(m_type, m_talentId, "1", reply =>
        {
            PlayLearntSound(reply);
            CloseUI();
        }));
        OnTap("UnLockBtn", () =>
        {
            // This checks the first prerequisite, not the talent itself: the request is sent only
            // if that prerequisite is open to learning, whatever level it has reached.
            if (LordTechIsUnLock(m_type, FirstPrerequisite.Id, LearntLevels))
                Talents.UnlockStudyGenius(m_type, m_talentId, "1", PlayLearntSound);
            else
                ShowMessage("lord_talents_10");
        });
    }

    protected override void Draw()
    {
        var (rows, level) = (GetLevelRows(m_type, m_talentId), LearntLevels?.GetInt(m_talentId) ?? 0);
        var (row, next, isUnlocked) =
            (rows.Level(level), rows.Level(level + 1), LordTechIsUnLock(m_type, m_talentId, LearntLevels));
        xWidget<XLordTechItem>("TechItem").SetInfo(m_talentId, rows, City, LearntLevels, 0);
        SetText("GeniusPointNum", Store.GetInt("genius_point"));
        // The row of level 0 costs no point and is not counted: with 6 rows and level 2 reached, 6
        // - 1 - 2 = 3 levels remain.
        SetText("GeniusPointNumAll", rows.Count - 1 - level);
        SetText("desc", Text(row?.GetString("describe_key") ?? ""));
        // Despite its name, CurEffect shows the effect of the next level, and is blank once there
        // is none.
        SetText("CurEffect", next is null
            ? "" : Text("lord_talents_6") + TechRules.FormatPercent(GetEffectValues(next).LastOrDefault()));
        SetText("CumulativeEffect", Text("lord_talents_5") + TechRules.FormatPercent(GetEffectValues(row).Sum()));
        SetActive("CumulativeEffect", isUnlocked);
        SetActive("LockTip", !isUnlocked);
        SetActive("UnLockBtn", !isUnlocked);
        SetActive("UpgradeBtn", isUnlocked && next is not null);
        SetActive("FullLevelBtn", isUnlocked && next is not null);
        SetActive("LimitIcon", isUnlocked && next is null);
        // The colour follows the same check as UnLockBtn: [FFE5C4] if a tap would send the
        // request, [FC2B2A] if it would only show a message.
        if (!isUnlocked)
            SetText("LockTip", (LordTechIsUnLock(m_type, FirstPrerequisite.Id, LearntLevels) ? "[FFE5C4]" : "[FC2B2A]")
                + Text("Maincity_259", Text("genius_name_" + FirstPrerequisite.Id), FirstPrerequisite.Level));
        PointAtTaskTarget();
    }

    private void PointAtTaskTarget()
    {
        if (TaskManager.instance.waitTask is not { type: (int)TASK_SUB_TYPE.TALENT_LV } task)
            return;
        // Cleared before the target is compared, so a later redraw does not point at the button
        // again, even if this one shows no arrow.
        TaskManager.instance.waitTask = null;
        if (task.target == m_talentId && xSubObject("UpgradeBtn").ActiveInHierarchy)
            PointAt("UpgradeBtn", ArrowDirection.BUTTOM);
    }

    private static void PlayLearntSound(JsonTree _) =>
        UIMgr.instance.PlaySound("sound/building_UP_public", "Voice_Building_Task2");
}
