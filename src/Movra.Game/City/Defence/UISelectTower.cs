namespace Movra.Game;

/// <summary>
/// Lets the player choose which tower to build where the hero stands. The hero can walk on while the screen is open.
/// </summary>
[RequiresChild("ArrowTower", typeof(Button))]
[RequiresChild("Turret", typeof(Button))]
public sealed class UISelectTower : XUI
{
    public const string Screen = "SelectTowerUI";

    private XUIEventCallback? m_cb;
    private XUIEventCallback? m_deathCb;

    public UISelectTower() => m_clickThrough = startsAtOnce = true;

    /// <param name="cb">Called when a tower has been chosen.</param>
    /// <param name="deathCb">Called when the tower has been destroyed.</param>
    public static void Show(Vector3 pos, XUIEventCallback? cb, XUIEventCallback? deathCb) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("cb", cb, "pos", pos, "deathCb", deathCb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_cb, m_deathCb) = (e.ps.GetObject("cb") as XUIEventCallback, e.ps.GetObject("deathCb") as XUIEventCallback);
        var pos = e.ps.GetObject("pos") as Vector3? ?? Vector3.Zero;
        foreach (var (button, id) in (ReadOnlySpan<(string, string)>)[("ArrowTower", "arrow_tower"),
            ("Turret", "turret")])
        {
            xLabel(button + "/wood").SetInt(HeroTrigger.RequiredWood(id));
            xButton(button).SetListener(() => CreateTower(id, pos));
        }
    }

    public void CreateTower(string id, Vector3 pos)
    {
        GlobalManager.CreateTemplate(GlobalManager.sceneRoot, "jianzao", pos, Quaternion.Identity)!
            .Need<TowerBuildController>().Init(id, HeroTrigger.RequiredWood(id), m_deathCb);
        m_cb?.Callback(JsonTree.Empty);
        CloseUI();
    }
}
