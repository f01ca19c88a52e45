namespace Movra.Game;

// Temporary data and events of the guides for new players.
public partial class GuideController
{
    /// <summary>
    /// The key of the temporary data with the type of the building that the player should build next.
    /// </summary>
    public const string GUIDE_BUILD = "guide_build";

    private const int NoTargetKey = 1000;
    private static readonly string[] s_transientScreens = ["NetworkLoadingUI", "SceneLoadingUI", "AutoHiddenMessageUI",
        "HorseRaceLampUI"];

    private readonly Dictionary<string, JsonTree> m_guideTempData = [];

    public void SetGuideTempData(string id, JsonTree data) => m_guideTempData[id] = data;

    public JsonTree? GetGuideTempData(string id) => m_guideTempData.GetValueOrDefault(id);

    public void RemoveGuideTempData(string id) => m_guideTempData.Remove(id);

    protected override void OnStart()
    {
        base.OnStart();
        GuideActionManager.Init();
        Object.GetEventController().SetEventListener("guide_action_run", this, static _ =>
        {
            if (GuideActionManager.waitGuideObj is not { } step)
                return;
            GuideActionManager.waitGuideObj = null;
            GuideActionManager.Run(step);
        });
        Object.GetPropController().SetPropertyChangeEventListener("highAttack.pass", this,
            static _ => GlobalManager.instance.guideMgr.UpdateGuiding());
        UIMgr.instance.eventService.SetEventListener("ui_close", this, e =>
        {
            if (!s_transientScreens.Contains(e.ps.GetString("ui_name")))
                ArrowManager.RemoveArrowGoByDepth(NoTargetKey);
        });
    }
}
