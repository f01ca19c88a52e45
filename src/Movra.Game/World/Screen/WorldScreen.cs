namespace Movra.Game;

/// <summary>Base of the screens that send armies or tell of the map.</summary>
public abstract partial class WorldScreen : TroopScreen
{
    /// <summary>Whether the task that led the player here is about monsters.</summary>
    protected static bool IsHuntingTask =>
        TaskManager.instance.waitTask?.Is(TASK_SUB_TYPE.MONSTER_LV, TASK_SUB_TYPE.MONSTER_NUM) == true;

    /// <summary>The task that leads the player is done by sending an army out.</summary>
    protected static bool IsMarchingTask =>
        IsHuntingTask || TaskManager.instance.waitTask?.Is(TASK_SUB_TYPE.Collection_Res) == true;

    /// <summary>Tells the refusal unless the condition holds.</summary>
    protected static bool Check(bool condition, string refusal)
    {
        if (!condition)
            ShowMessage(refusal);
        return condition;
    }

    /// <summary>Follows the player's own armies while the screen is open.</summary>
    protected void OnMarchesChanged(Action redraw) =>
        UIMgr.instance.eventService.SetEventListener("marchQueueInfoUpdate", this, _ => RedrawSoon(redraw));

    protected static bool HasFreeMarch() => Check(City.CheckMarch(), "Maincity_86");

    protected static string Clock(int seconds) => XCountdown.GetTimeString(XCountdown.MODE.H_M_S, seconds, "", "");

    protected static string Percent(float share) => (share * 100).ToString("F2", CultureInfo.InvariantCulture) + "%";

    protected static string PlaceText(JsonTree place) =>
        Text("Maincity_147", place.GetInt("k"), place.GetInt("x"), place.GetInt("y"));

    protected static void GoTo(int k, int x, int y) => UIWorldMap.ShowAndMove(x, y, true, k, null, null, true);

    protected static void March(JsonTree place, MARCH_TP type, JsonTree? formation, int attacks = -1,
        List<JsonTree>? resources = null) =>
            World.ReqMarchOut(place.GetInt("k"), place.GetInt("x"), place.GetInt("y"), type, "", formation,
                resources, attacks);

    /// <summary>Sends an army to a place that was free: it would attack whoever has come there meanwhile.</summary>
    protected static void MarchToFree(JsonTree place, MARCH_TP type, JsonTree formation)
    {
        var (k, x, y) = place.Place();
        var holder = World.GetMapGridData(k, x, y)?.GetString("uid");
        if (Check(string.IsNullOrEmpty(holder) || holder == Lord.uidk, "report_taken_title"))
            March(place, type, formation);
    }

    protected static void Supply(JsonTree place, JsonTree receiver) => UITransportResources.Show(
        receiver, load =>
            March(place, MARCH_TP.MARCH_TP_TRANSPORT, null, resources: load.GetSubJsonTreeList("resources")));

    /// <summary>The seconds of a march that has a speed of its own.</summary>
    protected static int TravelSeconds(JsonTree place, int distance, MARCH_TP type) =>
        World.GetMarchTime(distance, WorldController.GetMarchSpeed(type), type, place.GetInt("k"), place.GetInt("x"),
            place.GetInt("y"));

    protected static void AdjustRank(string name, string uid, int status)
    {
        if (Check(status < Union.status, "msg_code_208"))
            UIUnionMemberAdjust.Show(JsonTree.Create("name", name, "uid", uid, "status", status));
    }

    protected void CountDown(string countdown, int seconds, StdCallbackFunc? over) =>
        xWidget<XCountdown>(countdown).StartCountdown(Math.Max(0, seconds), over);

    /// <summary>Of the children of an object, shows only those that are named.</summary>
    protected void ActivateOnly(string parent, params ReadOnlySpan<string> shown)
    {
        foreach (var child in xSubOjects(xSubObject(parent)))
            child.SetActive(shown.Contains(child.Name));
    }
}
