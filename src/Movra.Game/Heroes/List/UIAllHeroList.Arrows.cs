/*
 * Picks the target of the arrow from two sources. CheckArrow first looks at the weak guide's hint,
 * which ends the search if it has a hero and a type; otherwise it points at the first summonable
 * hero and lets ShowTaskArrow handle the awaited task. The cells must exist already, because they
 * are found by the names and order that UpdateUI gave them.
 */
namespace Movra.Game;

// Shows arrows at the heroes that the current hint or task refers to.
public partial class UIAllHeroList
{
    private const int SummonTask = (int)TASK_SUB_TYPE.GET_HERO_2;
    private const int MinArrowSpace = 100;

    public void CheckArrow()
    {
        var hint = WeakGuideManager._guideHero;
        if (hint.GetString("heroId") is { Length: > 0 } id && hint.GetString("type").Length > 0)
        {
            // Owned cells are named after their hero's id. If the hero isn't listed in the current
            // tab, Find yields null and PointAt does nothing.
            PointAt(OwnList.Object.Find(id));
            return;
        }
        ShowArrowToSummonBtn(0);
        ShowTaskArrow();
    }

    private void ShowTaskArrow()
    {
        foreach (var cell in OwnList)
        {
            GuideActionManager.ForceAddClickRect("btn_hero_list_" + cell.Object.Name, cell.Object);
            TriggerGuide("RegisteredControl", "btn_hero_list_" + cell.Object.Name);
        }
        switch (TaskManager.instance.waitTask)
        {
            case { type: UIHero.EquipTask or UIHero.LevelTask, fn: TaskObj.Running } task:
                // A task without a target points at the first owned hero; with an empty list there
                // is no arrow.
                PointAt((task.target != ""
                    ? OwnList.Object.Find(task.target)
                    : OwnList.FirstOrDefault()?.Object)?.Find("sword_g/icon"));
                break;
            case { type: SummonTask } task:
                ShowArrowToSummonBtn(m_summonable.FindIndex(hero => hero.GetString("id") == task.target));
                break;
        }
    }

    /// <param name="index">The hero's index among the heroes that can be summoned.</param>
    private void ShowArrowToSummonBtn(int index)
    {
        // FindIndex gives -1 if the task's hero can't be summoned in this tab.
        if (index < 0 || index >= m_summonable.Count)
            return;
        // The index fits this list because the panel's heroes keep the order of m_summonable.
        var cell = xWidget<XList>($"NoActiveWidget/{SummonPanel}/LockList")[index].Object;
        Scroll.SetSceneObjectOnView(cell, true);
        TriggerGuide("RegisteredControl", "btn_hero_summon_" + cell.Name);
        if (!TaskController.isGuiding)
            PointAt(cell);
    }

    private void PointAt(SceneObject? target)
    {
        if (target == null)
            return;
        Scroll.SetSceneObjectOnView(target, true);
        // Heroes in the first column get the arrow on their right, because there is no space on their left.
        var isAtEdge =
            WidgetTree.GetBounds(target, Scroll.Object).X - Scroll.Object.Need<Panel>().LocalRect.X < MinArrowSpace;
        ArrowManager.ShowArrowAtObj(target, isAtEdge ? ArrowDirection.LEFT : ArrowDirection.RIGHT, "", 0, null);
    }
}
