/*
 * Fills one card for each category in the technology table and opens the category's tree on a tap.
 * Show and OpenForTask are the ways in; the latter goes straight to a technology when the waiting
 * task names one that can be opened. A technology to guide to is kept in m_arrowSelectId, marks
 * the card that contains it and is handed on to the tree.
 */
namespace Movra.Game;

/// <summary>Lists the categories of research. Each is unlocked by a level of the institute.</summary>
public class UIInstituteTech : UIBaseInstituteTech
{
    /// <summary>
    /// The keys match the top-level keys of the technology table. Name is a localization key, and
    /// Card completes the sprite name "card_". ShowCategory has a fallback for keys that are
    /// missing here.
    /// </summary>
    private static readonly Dictionary<string, (string Name, string Icon, string Card)> s_categories = new()
    {
        ["1"] = ("Institute_2", "btn_junshi", "red"),
        ["2"] = ("Institute_3", "btn_jingji", "gold"),
        ["3"] = ("Institute_1", "btn_chengfang", "blue"),
        ["4"] = ("Institute_4", "btn_mowuliesha", "green"),
        ["5"] = ("Institute_Advanced", "btn_jinjiejunshi", "purple"),
        ["6"] = ("Institute_queue", "btn_xingjunbuzhen", "teal"),
    };

    /// <param name="techId">Technology to guide the player to; empty for none.</param>
    public static void Show(string slotId, string techId) =>
        UIMgr.instance.ShowUI("InstituteTechUI", JsonTree.Create("build_idu", slotId, "techId", techId));

    /// <summary>Opens the technology that the current task asks for. If there is none, opens the institute.</summary>
    public static void OpenForTask(string slotId)
    {
        var task = TaskManager.instance.waitTask;
        // TryShow runs only for a TECH_LV task, and a false result falls through to the institute.
        // No task at all also ends there, with an empty id and so without guidance.
        if (task?.IsOfType(TASK_SUB_TYPE.TECH_LV) != true || !UITechnologyTechItem.TryShow(task.target, slotId))
            Show(slotId, task?.IsOfType(TASK_SUB_TYPE.FIRST_TECH_LV) == true ? task.target : "");
    }

    protected override void Draw()
    {
        base.Draw();
        xWidget<XList>("list").Fill(TechRules.Table.SubTrees(),
            (card, category) => ShowCategory(card, category.Key, category.Row));
    }

    private void ShowCategory(SceneObject card, string key, JsonTree technologies)
    {
        var (name, icon, color) = s_categories.GetValueOrDefault(key, ("", "btn_jingqingqidai", "blue"));
        // The category opens with its first technology: the level comes from row 0 of that entry.
        // A category without such a row requires level 0 and is open.
        var requiredLevel = technologies.SubTrees().FirstOrDefault().Row?.GetInt("0.up_need_buildlv") ?? 0;
        var isOpen = Building.GetInt("build_lv") >= requiredLevel;
        card.GetComponent<Button>().SetButtonSpriteName("card_" + color);
        card.GetWidget<Sprite>("Sprite").SetSpriteName(icon);
        card.GetComponent<Widget>().SetGrey(!isOpen, ["Sprite"]);
        card.SetText("name", Text(name));
        card.SetText("lockTip", $"{Text("build_name_B19")} Lv.{requiredLevel}");
        card.SetActive("Lock", !isOpen);
        card.SetListener(!isOpen ? static () => ShowMessage("msg_code_7") : () =>
        {
            UITechnologyTech.Show(int.Parse(key, CultureInfo.InvariantCulture), name, technologies, m_build_idu,
                m_arrowSelectId);
            // Cleared only after Show has received it, so the guidance is passed on once and later
            // taps open a tree without it.
            m_arrowSelectId = "";
        });
        if (technologies.ContainsKey(m_arrowSelectId))
            ArrowManager.ShowArrowAtObj(card, ArrowDirection.RIGHT, "", 0, null);
    }
}
