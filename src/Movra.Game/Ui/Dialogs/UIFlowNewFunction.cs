namespace Movra.Game;

/// <summary>
/// Shows the icons of newly unlocked features, which then fly to their menu buttons on the main screen.
/// </summary>
public class UIFlowNewFunction : XUI
{
    private const float WaitSeconds = 0.75f;
    private const float MoveSeconds = 0.75f;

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
                && FindExistingSprite(feature.GetString("icon"),
                    m_featureController.GetFatherEnterIcon(id)) is { } icon)
                MoveToMenuButton(CreateElemet(list, icon, feature.GetString("name")).Object, id);
        }
        if (list.count == 0)
            CloseUI();
    }

    /// <summary>Returns the configuration of the given features. Each entry also contains the feature's id.</summary>
    public List<JsonTree> GetUnlockFunciton(List<string> ids)
    {
        var features = new List<JsonTree>();
        foreach (var id in ids)
        {
            if (m_featureController.GetFeatureCfg(id) is not { } cfg)
                continue;
            var feature = JsonTree.Create("id", id);
            feature.prototype = cfg;
            features.Add(feature);
        }
        return features;
    }

    public Widget CreateElemet(XList function_list, string icon_name, string nameKey)
    {
        var element = function_list.AddElement(true)!;
        element.GetWidget<Sprite>("bg").SetSpriteName(icon_name);
        var label = element.GetWidget<Label>("Label");
        label.SetTextKey(nameKey);
        label.Color = XColorTable.BBCodeToColor("FFE5C4");
        return element;
    }

    /// <summary>Returns the position of a feature's menu button on the main screen, or zero if there is none.</summary>
    public Vector3 GetTargetPos(string id)
    {
        var menuButton = m_featureController.GetFatherEnterIcon(id) is { Length: > 0 } icon
            ? m_featureController.FindSceneObjectBySpriteName(UIMgr.instance.FindUI("UIMainUI"), icon)
            : null;
        return menuButton == null ? Vector3.Zero : menuButton.GetPosition();
    }

    /// <summary>
    /// Returns the area of the main screen where a feature's menu button is: 1 above, 2 below, 3 left, 4 right, 5 upper
    /// right. For a feature inside another feature's menu, returns the area of that menu's button.
    /// </summary>
    public int GetDir(JsonTree featureCfg)
    {
        while (featureCfg.GetString("farther_entrance") is { Length: > 0 } parent
            && m_featureController.GetFeatureCfg(parent) is { } cfg)
            featureCfg = cfg;
        return featureCfg.GetInt("direction", 1);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_featureController = GlobalManager.main_actor!.GetFeatureController();
    }

    private static string? FindExistingSprite(params ReadOnlySpan<string?> names)
    {
        foreach (var name in names)
            if (!string.IsNullOrEmpty(name) && XStyleMgr.instance.CheckSpriteName(name))
                return name;
        return null;
    }

    /// <summary>
    /// After a pause, moves an icon to the feature's menu button and closes the screen. If there is no such button,
    /// only closes the screen. Does nothing if the icon has been destroyed during the pause.
    /// </summary>
    private void MoveToMenuButton(SceneObject element, string id)
    {
        var target = GetTargetPos(id);
        DelayCall(WaitSeconds, _ =>
        {
            if (element == null)
                return;
            if (target != Vector3.Zero)
                PositionTween.Begin(element, MoveSeconds, target, true).SetFinishedCallback(CloseUI);
            else
                DelayCall(MoveSeconds, _ =>
                    CloseUnlessDestroyed(element), "Error From UIFlowNewFunction.UpdateList.1, ");
        }, "Error From UIFlowNewFunction.UpdateList.2, ");
    }

    private void CloseUnlessDestroyed(SceneObject element)
    {
        if (element != null)
            CloseUI();
    }
}
