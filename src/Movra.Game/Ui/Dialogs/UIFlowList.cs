namespace Movra.Game;

/// <summary>Shows related notices as one list that rises and disappears.</summary>
public partial class UIFlowList : UIFlowTip
{
    private const float RisingFraction = 0.6f;
    private const float RowDistance = 40;

    private static readonly List<JsonTree> s_pendingLists = [];

    private protected override List<JsonTree> PendingNotices => s_pendingLists;

    /// <summary>Starts a list at once, even while others are still rising.</summary>
    public override void AddFlow(JsonTree msg) => StartFlowList(msg);

    public void StartFlowList(JsonTree msg)
    {
        var time = msg.GetFloat("flow_time") is > 0 and var seconds ? seconds : FLOW_TIME;
        var listObject = CreateGoList(msg.GetSubJsonTreeList("ItemList"), msg.GetSubJsonTree("list_cfg"));
        var targetPosition =
            listObject.Transform.LocalPosition + new Vector3(0, msg.GetFloat("flow_height", RowDistance), 0);
        FloatGoList(
            listObject,
            JsonTree.Create("type", "position", "position", targetPosition, "duration", RisingFraction * time, "method",
                "Linear"),
            JsonTree.Create("type", "alpha", "duration", 0f, "method", "EaseIn"),
            msg.GetObject("cb") as StdCallbackFunc);
    }

    /// <summary>Creates a list with one row for each item. The first row is at the bottom.</summary>
    /// <param name="cfg">"sapce" is the distance between rows, and "pos_y" the vertical position of the first row
    /// within the list.</param>
    public SceneObject CreateGoList(List<JsonTree> item_list, JsonTree? cfg)
    {
        cfg ??= JsonTree.Empty;
        var listObject = Object.Need("go_list").Clone(Object);
        listObject.SetActive(true);
        var (rowDistance, y) = (cfg.GetFloat("sapce", RowDistance), cfg.GetFloat("pos_y"));
        foreach (var row in item_list)
        {
            if (CreateWidget(Object, row) is not { } widget)
            {
                Log.Error($"start flow null {row}");
                continue;
            }
            SceneObjectEx.SetParent(widget, listObject);
            y = SetGoPostion(widget, rowDistance, y);
        }
        SceneObjectEx.SetParent(listObject, Object);
        AdjustPostionY(listObject, y);
        return listObject;
    }

    /// <summary>Sets the position of a row.</summary>
    /// <returns>The vertical position of the next row.</returns>
    public float SetGoPostion(SceneObject row, float rowDistance, float pos_y)
    {
        row.Transform.LocalPosition = new Vector3(0, pos_y, 0);
        return pos_y + rowDistance;
    }

    /// <summary>Moves a list down by half of <paramref name="height"/>.</summary>
    public void AdjustPostionY(SceneObject go_List, float height) =>
        go_List.Transform.LocalPosition -= new Vector3(0, height / 2, 0);

    /// <summary>Runs two animations on a list, one after the other, and then destroys the list.</summary>
    public void FloatGoList(SceneObject go_List, JsonTree tweenInfo, JsonTree tweenInfo2, StdCallbackFunc? cb)
    {
        var monitor = new UITweenMonitor();
        m_tweenMonitors.Add(monitor);
        monitor.Start(go_List, tweenInfo,
            () => monitor.Start(go_List, tweenInfo2, () => EndFlow(monitor, go_List, cb)));
    }

    /// <summary>
    /// Runs the same animation on several objects and destroys each object when its animation ends. The screen stays
    /// open.
    /// </summary>
    public void FloatGoList(List<SceneObject> go_List, JsonTree tweenInfo, StdCallbackFunc? cb)
    {
        foreach (var obj in go_List)
        {
            var monitor = new UITweenMonitor();
            m_tweenMonitors.Add(monitor);
            monitor.Start(obj, tweenInfo, () => EndFlow(monitor, obj, cb, closeScreen: false));
        }
    }
}
