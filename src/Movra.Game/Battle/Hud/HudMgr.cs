namespace Movra.Game;

/// <summary>
/// The panel in front of the battlefield. It shows the units' bars, rising texts and loot that flies to its counter.
/// </summary>
public sealed class HudMgr : XSmartBehaviour
{
    private static readonly string[] s_templates =
        ["cssRoot/loot_item", "cssRoot/loot_money", "cssRoot/flow_item", "cssRoot/flow_tip", "cssRoot/flow_combat_tip"];

    public static HudMgr instance { get; private set; } = null!;

    // The size and position of the battle's viewport, as fractions of the screen.
    public float xVpPercent { get; set; } = 1;

    public float yVpPercent { get; set; } = 1;

    public float xVpOffset { get; set; }

    public float yVpOffset { get; set; }

    /// <summary>The rising texts of all units.</summary>
    public List<FlowObject> flowTexts { get; } = [];

    public static void GetPreLoadResource(Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads)
    {
        foreach (var path in s_templates)
            preloads[path] = WaitForLoadLevel.enProloadTypes.Template;
        preloads["texture/mask/hero_circle_mask"] = WaitForLoadLevel.enProloadTypes.Texture;
    }

    public void SetDepth(int depth) => Object.Need<Panel>().Depth = depth;

    /// <summary>Makes the battle fill the screen again.</summary>
    public void ResetViewport()
    {
        (xVpPercent, yVpPercent, xVpOffset, yVpOffset) = (1, 1, 0, 0);
        SetDepth(1);
    }

    public void LootWidget(
        Vector3 start_pos, Vector3 targetUIWorldPos, string widgetName, out SceneObject? widget, float delay,
        StdCallbackFunc? cb) =>
        LootWidget(start_pos, targetUIWorldPos, widgetName, Object, out widget, delay, cb);

    /// <summary>Creates a widget at a point of the scene and lets it fly to a point of the user interface.</summary>
    /// <param name="cb">Called when the flight ends, or if it can't start.</param>
    public void LootWidget(
        Vector3 start_pos, Vector3 targetUIWorldPos, string widgetName, SceneObject parent, out SceneObject? widget,
        float delay, StdCallbackFunc? cb)
    {
        widget = XStyleMgr.instance.AddWidget(parent, widgetName);
        if (widget is not { } loot)
        {
            cb?.Invoke();
            return;
        }
        var from = UIMgr.WorldPosToDesktopPos(start_pos);
        var normalScale = loot.Transform.LocalScale;
        loot.Transform.LocalPosition = from;
        loot.SetScale(normalScale * 0.4f);
        var flight = loot.CheckAddComponent<UITweenSequence>();
        flight.Clear();
        flight.SetOnFinished(Land);
        flight.AddTweener(Step("scale", 0.4f, normalScale));
        flight.AddTweener(Step("position", 0.3f, from));
        flight.AddTweener(JsonTree.Create("type", "group", "value", JsonTree.Create(
            "1", Step("position", 0.5f, UIMgr.UIWorldPosToDesktopPos(targetUIWorldPos)),
            "2", Step("scale", 0.5f, new Vector3(0.3f)))));
        flight.AddTweener(Step("alpha", 0.4f, 0f));
        if (delay > 0)
            DelayCall(delay, Begin, "Error From HudMgr.__PlayLootAnimation, ");
        else
            flight.Begin();

        void Begin(XEvent e)
        {
            if (loot != null && loot.ActiveInHierarchy)
                flight.Begin();
            else
                Land();
        }

        void Land()
        {
            cb?.Invoke();
            if (loot == null)
                return;
            loot.SetScale(normalScale);
            XStyleMgr.instance.DestroyWidget(loot);
        }

        static JsonTree Step(string type, float seconds, object to) =>
            JsonTree.Create("type", type, "duration", seconds, type, to);
    }

    protected override void OnCreated() => instance = this;
}
