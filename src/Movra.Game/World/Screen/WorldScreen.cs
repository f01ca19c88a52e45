namespace Movra.Game;

/// <summary>Base of the screens that send armies or show positions on the map.</summary>
public abstract partial class WorldScreen : TroopScreen
{
    /// <summary>Whether the player's current task is to hunt monsters.</summary>
    protected static bool IsHuntingTask =>
        TaskManager.instance.waitTask?.IsOfType(TASK_SUB_TYPE.MONSTER_LV, TASK_SUB_TYPE.MONSTER_NUM) == true;

    /// <summary>Whether the player's current task requires sending out an army.</summary>
    protected static bool IsMarchingTask =>
        IsHuntingTask || TaskManager.instance.waitTask?.IsOfType(TASK_SUB_TYPE.Collection_Res) == true;

    /// <summary>Returns the condition, and shows a message if it is false.</summary>
    protected static bool Check(bool condition, string message)
    {
        if (!condition)
            ShowMessage(message);
        return condition;
    }

    /// <summary>Calls a method whenever the player's marches change while the screen is open.</summary>
    protected void OnMarchesChanged(Action redraw) =>
        UIMgr.instance.eventService.SetEventListener("marchQueueInfoUpdate", this, _ => RedrawSoon(redraw));

    /// <summary>Returns whether the player can send one more march. If not, shows a message.</summary>
    protected static bool CheckFreeMarch() => Check(City.CheckMarch(), "Maincity_86");

    protected static string FormatDuration(int seconds) =>
        XCountdown.GetTimeString(XCountdown.MODE.H_M_S, seconds, "", "");

    protected static string FormatPercent(float fraction) =>
        (fraction * 100).ToString("F2", CultureInfo.InvariantCulture) + "%";

    protected static string PositionText(JsonTree position) =>
        Text("Maincity_147", position.GetInt("k"), position.GetInt("x"), position.GetInt("y"));

    protected static void GoTo(int k, int x, int y) => UIWorldMap.GoTo(k, x, y);

    protected static void SendMarch(JsonTree position, MARCH_TP type, JsonTree? formation, int attacks = -1,
        List<JsonTree>? resources = null) =>
            World.ReqMarchOut(position.GetInt("k"), position.GetInt("x"), position.GetInt("y"), type, "", formation,
                resources, attacks);

    /// <summary>
    /// Sends an army to a cell that was free when the player chose it. If another lord has occupied the cell since
    /// then, the army stays at home, because it would attack him.
    /// </summary>
    protected static void SendMarchToFreeCell(JsonTree position, MARCH_TP type, JsonTree formation)
    {
        var (k, x, y) = position.GetPosition();
        var holder = World.GetMapGridData(k, x, y)?.GetString("uid");
        if (Check(string.IsNullOrEmpty(holder) || holder == Lord.uidk, "report_taken_title"))
            SendMarch(position, type, formation);
    }

    protected static void ChooseResources(JsonTree position, JsonTree receiver) => UITransportResources.Show(
        receiver, load =>
            SendMarch(position, MARCH_TP.MARCH_TP_TRANSPORT, null, resources: load.GetSubJsonTreeList("resources")));

    /// <summary>Returns the seconds that a march takes, for types of marches with a fixed speed.</summary>
    protected static int TravelSeconds(JsonTree position, int distance, MARCH_TP type) =>
        World.GetMarchTime(distance, WorldController.GetMarchSpeed(type), type, position.GetInt("k"),
            position.GetInt("x"),
            position.GetInt("y"));

    protected static void OpenRankAdjustment(string name, string uid, int rank)
    {
        if (Check(rank < Union.status, "msg_code_208"))
            UIUnionMemberAdjust.Show(JsonTree.Create("name", name, "uid", uid, "status", rank));
    }

    protected void CountDown(string countdown, int seconds, StdCallbackFunc? onEnd) =>
        xWidget<XCountdown>(countdown).StartCountdown(Math.Max(0, seconds), onEnd);

    /// <summary>Shows the named children of an object and hides the others.</summary>
    protected void ActivateOnly(string parent, params ReadOnlySpan<string> shown)
    {
        foreach (var child in xSubOjects(xSubObject(parent)))
            child.SetActive(shown.Contains(child.Name));
    }
}
