namespace Movra.Game;

/// <summary>
/// Shows the icons of newly unlocked features, which then fly to their menu buttons on the main screen.
/// </summary>
public class UIFlowNewFunction : XUI
{
    private const float STATE_WITE = 0.75f;
    private const float STATE_FLOW = 0.75f;

    private FeatureController m_featureController = null!;
    private List<string> m_ids = [];

    public UIFlowNewFunction() => (uiType, isNotice) = (UI_TYPE.TOP, true);

    public static void Show(List<string> feature_ids)
    {
        if (feature_ids.Count > 0)
            UIMgr.instance.ShowUI("FlowNewFunctionUI", JsonTree.Create("ids", feature_ids));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_ids = e.ps.GetStringList("ids");
        // The player may have signed out before the screen opened.
        if (m_featureController == null)
            CloseUI();
        else
            UpdateList();
    }

    public void UpdateList()
    {
        var list = xWidget<XList>("FunctionList");
        list.Clear();
        foreach (var feature in GetUnlockFunciton(m_ids))
        {
            var id = feature.GetString("id");
            if (feature.GetInt("reminder") == 1
                && FindIcon(feature.GetString("icon"), m_featureController.GetFatherEnterIcon(id)) is { } icon)
                MoveToEntrance(CreateElemet(list, icon, feature.GetString("name")).Object, id);
        }
        if (list.count == 0)
            CloseUI();
    }

    /// <summary>Returns the configuration of the given features. Each entry also contains the feature's id.</summary>
    public List<JsonTree> GetUnlockFunciton(List<string> m_ids)
    {
        var features = new List<JsonTree>();
        foreach (var id in m_ids)
        {
            if (m_featureController.GetFeatureCfg(id) is not { } cfg)
                continue;
            var feature = JsonTree.Create("id", id);
            feature.prototype = cfg;
            features.Add(feature);
        }
        return features;
    }

    public Widget CreateElemet(XList function_list, string icon_name, string name_sp)
    {
        var element = function_list.AddElement(true)!;
        element.GetWidget<Sprite>("bg").SetSpriteName(icon_name);
        var label = element.GetWidget<Label>("Label");
        label.SetTextKey(name_sp);
        label.Color = XColorTable.BBCodeToColor("FFE5C4");
        return element;
    }

    /// <summary>Returns the position of a feature's menu button on the main screen, or zero if there is none.</summary>
    public Vector3 GetTargetPos(string id)
    {
        var entrance = m_featureController.GetFatherEnterIcon(id) is { Length: > 0 } icon
            ? m_featureController.FindSceneObjectBySpriteName(UIMgr.instance.FindUI("UIMainUI"), icon)
            : null;
        return entrance == null ? Vector3.Zero : entrance.GetPosition();
    }

    /// <summary>
    /// Returns the side of the main screen on which a feature's menu button is. If the feature is inside another
    /// feature's menu, uses the button of that menu.
    /// </summary>
    public int GetDir(JsonTree data)
    {
        while (data.GetString("farther_entrance") is { Length: > 0 } parent
            && m_featureController.GetFeatureCfg(parent) is { } cfg)
            data = cfg;
        return data.GetInt("direction", 1);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_featureController = GlobalManager.main_actor!.GetFeatureController();
    }

    private static string? FindIcon(params ReadOnlySpan<string?> names)
    {
        foreach (var name in names)
            if (!string.IsNullOrEmpty(name) && XStyleMgr.instance.CheckSpriteName(name))
                return name;
        return null;
    }

    /// <summary>
    /// Moves an icon to the feature's menu button after a pause. The first icon to arrive closes the screen. Does
    /// nothing if the icon has been destroyed during the pause.
    /// </summary>
    private void MoveToEntrance(SceneObject element, string id)
    {
        var target = GetTargetPos(id);
        DelayCall(STATE_WITE, _ =>
        {
            if (element == null)
                return;
            if (target != Vector3.Zero)
                PositionTween.Begin(element, STATE_FLOW, target, true).SetFinished(CloseUI);
            else
                DelayCall(STATE_FLOW, _ =>
                    CloseUnlessDestroyed(element), "Error From UIFlowNewFunction.UpdateList.1, ");
        }, "Error From UIFlowNewFunction.UpdateList.2, ");
    }

    private void CloseUnlessDestroyed(SceneObject element)
    {
        if (element != null)
            CloseUI();
    }
}
