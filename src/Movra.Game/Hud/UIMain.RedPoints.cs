namespace Movra.Game;

// The badges of the entrances.
public partial class UIMain
{
    /// <summary>
    /// The key of the red point that controls each entrance's badge, and whether the entrance is on the right.
    /// </summary>
    private static readonly Dictionary<string, (string RedPointKey, bool IsRight)> s_redPoints = new()
    {
        ["ACTIVITY"] = ("activityCalendar", true),
        ["ANCIENT2"] = ("RedPointOpenState.Ancient.AncientWar", false),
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

    /// <summary>Updates the badge of an entrance, if the entrance is shown.</summary>
    /// <param name="isRight">Whether the entrance is on the right rather than at the top.</param>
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
            _ => s_redPoints.TryGetValue(name, out var point) && guide.IsNeedHandle(point.RedPointKey),
        };
    }

    [Callable]
    public void UpdateMarchRedNum()
    {
        if (FindEntrance("MARCH") is { } button)
            button.ShowRedNum(Player.GetWorldController().marchQueueList.Count);
    }

    /// <summary>
    /// Updates the entrance to the city's buffs: how many there are, and the remaining time of the war fever.
    /// </summary>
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
    /// Finds the entrance of a feature. Don't store the result, because buttons are reused for other features.
    /// </summary>
    private UIFunctionButton? FindEntrance(string id) =>
        Object.FindSubObjectRecursive(id)?.GetComponent<UIFunctionButton>();
}
