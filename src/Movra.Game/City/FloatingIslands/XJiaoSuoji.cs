namespace Movra.Game;

/// <summary>
/// A winch on the shore that pulls in a floating island. It also moves the camera between the winch and the island.
/// </summary>
public sealed class XJiaoSuoji : XSmartBehaviour
{
    private const string Prefix = "jiaosuoji_";

    private SceneObject? _gouzi;
    private Line? m_chain;

    /// <summary>The island's anchor, to which the hook is attached.</summary>
    private SceneObject? m_target;

    /// <summary>Seconds for which the camera shows the island.</summary>
    public float m_duration { get; set; } = 1;

    /// <summary>Seconds for which the camera shows the winch.</summary>
    public float m_duration_jiaopan { get; set; } = 1;

    private static EventController Events => GlobalManager.instance.eventService;

    private string IslandId => Object.Name[Prefix.Length..];

    private SceneObject Winch => Object.Need("zhanche@Idle");

    protected override void OnStart()
    {
        m_target = Object.Parent!.Find("map/" + IslandId)?.FindDeep("m_maodian");
        _gouzi = Object.Find("ChainLine/a");
        m_chain = Object.Find("ChainLine")?.GetComponent<Line>();
        Events.SetEventListener("ShowJiaoSuoJi", this, OnShowJiaoSuoJi);
        Events.SetEventListener("PiaoDaoHeBingEnd", this, OnPiaoDaoHeBingEnd);
    }

    protected override void OnLateRenderFrameUpdate()
    {
        if (m_target == null || _gouzi is not { ActiveInHierarchy: true })
            return;
        _gouzi.SetPosition(m_target.GetPosition());
        m_chain?.Set(m_chain.Transform.Position, _gouzi.GetPosition());
    }

    private void OnShowJiaoSuoJi(XEvent e)
    {
        if (e.ps.GetString("id") != IslandId)
            return;
        Winch.SetActive(e.ps.GetBool("isShow"));
        Object.Need("ChainLine").SetActive(e.ps.GetBool("isShow"));
        SetWinchTurning(false);
        StartRoutine(PlayCameraTour());
    }

    private IEnumerator PlayCameraTour()
    {
        var camera = GlobalManager.cameraController;
        var eventParameters = JsonTree.Create("id", IslandId);
        yield return camera.FlyTo(Object.Need("camera_focus_pos"), "lagao100");
        yield return camera.FlyTo(Object, "lajin");
        SetWinchTurning(true);
        Events.FireEvent(CommonEventName.PiaoDaoAutoFireSummon, eventParameters);
        yield return Wait.Seconds(m_duration_jiaopan);
        yield return camera.FlyTo(m_target!, "yidong");
        yield return Wait.Seconds(m_duration);
        Events.FireEvent(CommonEventName.AdjustAutoFireSoldierPos, eventParameters);
        Events.FireEvent("PiaoDaoHeBingStart", eventParameters);
        // Move the camera to a point between the shore and the island, from which the whole movement is visible.
        yield return camera.FlyTo(Object.Need("camera_focus_pos"), "lagao");
    }

    private void OnPiaoDaoHeBingEnd(XEvent e)
    {
        if (e.ps.GetString("id") != IslandId)
            return;
        Object.SetActive(false);
        GlobalManager.cameraController.UpdateDefaultCityState(false);
    }

    private void SetWinchTurning(bool isTurning) =>
        Winch.GetComponentInChildren<Animator>()?.Speed = isTurning ? 1 : 0;
}
