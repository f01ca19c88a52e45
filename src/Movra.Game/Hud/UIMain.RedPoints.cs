namespace Movra.Game;

/// <summary>The marks on entrances.</summary>
public partial class UIMain
{
    /// <summary>The red points that mark an entrance, and whether it lies on the right.</summary>
    private static readonly Dictionary<string, (string Node, bool IsRight)> s_redPoints = new()
    {
        ["ACTIVITY"] = ("activityCalendar", true),
        ["ANCIENT2"] = ("AncientWar", false),
        ["CELEBRATION"] = ("celebration", true),
        ["OPEN_DAY"] = ("kingdomActivity", true),
        ["PAYMENT_WELFARE"] = ("gather", true),
        ["THEME_ACTIVITY"] = ("themeActivities", false),
    };

    public void UpdateRed()
    {
        if (FindWidget<XLordHead>("LordIcon") is { } head)
            head.UpdateLordRedNum();
        UpdateTaskRedNum();
        if (xMainUIButtom != null)
            xMainUIButtom.UpdateRedNum();
    }

    /// <summary>Marks an entrance, if it is shown.</summary>
    /// <param name="isRight">Looks for it on the right; else above.</param>
    public void UpdateButtonRedPoint(string name, bool isRight, UIFunctionButton? button)
    {
        if (button == null)
            button = Find(isRight ? "RightBox/rightList/" : "TopBox/topList/") ?? Find("TopRightBox/topRightList/");
        if (button != null)
            button.ShowRedPoint(IsShowRedPoint(name));

        UIFunctionButton? Find(string area) => FindChild(area + name)?.GetComponent<UIFunctionButton>();
    }

    public bool IsShowRedPoint(string name)
    {
        var guide = Player.GetGuideController();
        return name switch
        {
            TaskEntrance => guide.IsNeedHandle("TaskView") || guide.IsNeedHandle("task.grow"),
            "PAYMENT" => guide.IsNeedHandle("Recharge"),
            "GROWTH_FUND2" => guide.IsNeedHandle("gather.growthPlan"),
            "ANCIENT2" => guide.GetAncientRedOpenState("AncientWar"),
            _ => s_redPoints.TryGetValue(name, out var point) && guide.IsNeedHandle(point.Node),
        };
    }

    [Callable]
    public void UpdateMarchRedNum()
    {
        if (FindEntrance("MARCH") is { } button)
            button.ShowRedNum(Player.GetWorldController().marchQueueList.Count);
    }

    /// <summary>The city's buffs, or the war fever while it lasts.</summary>
    public void UpdateINCREASERedNum(XEvent? e)
    {
        if (FindEntrance("INCREASE") is not { Object.ActiveInHierarchy: true } button)
            return;
        var buffs = Player.GetZubBuffController();
        var isFever = buffs.IsWarFeverState();
        button.SetIcon(isFever ? "btn_zhanzhengkuangre" : "btn_INCREASE");
        button.SetActiveTime(isFever ? buffs.GetWarFeverCountDown() : 0, () => UpdateINCREASERedNum(null));
        button.ShowRedNum(buffs.GetCityBuffCount());
    }

    /// <summary>
    /// Entrances change their names with what they show, so that a remembered one may be another by now.
    /// </summary>
    private UIFunctionButton? FindEntrance(string id) =>
        Object.FindSubObjectRecursive(id)?.GetComponent<UIFunctionButton>();
}
