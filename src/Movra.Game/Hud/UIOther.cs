namespace Movra.Game;

/// <summary>The menu "More", with entrances to further features.</summary>
public partial class UIOther : XUI
{
    private const string Screen = "OtherUI";

    public UIOther() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <summary>The object that is cloned for each button.</summary>
    public SceneObject? btn_cell { get; set; }

    private static SceneObject Player => GlobalManager.main_actor!;

    private SceneObject Grid => xSubObject("Container2");

    public static void Show() => UIMgr.instance.ShowUI(Screen);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateView();
    }

    public override void OnClose(XEvent e)
    {
        Grid.DestroyAllChildren();
        base.OnClose(e);
    }

    public void UpdateView()
    {
        Grid.DestroyAllChildren();
        UpdateButtons(Player.GetFeatureController().getCfgByFatherType("MORE", false));
        UpdateUI();
        UpdatePackRedPoint();
    }

    public void UpdateButtons(List<string> ids)
    {
        foreach (var id in ids)
        {
            var button = btn_cell!.Clone(Grid);
            button.SetActive(true);
            button.Need<UIOtherButton>().SetButton(id);
        }
        Grid.Need<Grid>().Reposition();
    }

    public void UpdateRedPoint() => UpdatePackRedPoint();

    public void UpdatePackRedPoint()
    {
        var guide = Player.GetGuideController();
        Grid.FindSubObject("PACK").SetGuidePoint(guide.IsNeedHandle("MORE.bagView"));
        Grid.FindSubObject("FRIEND").SetGuidePoint(guide.IsNeedHandle("MORE.friend"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var redPointKey in (ReadOnlySpan<string>)["survey_submit", "MORE.friend", "MORE.bagView"])
        {
            Player.GetGuideController().SetEventListener(
                redPointKey, this, _ => NextFrameOnce(nameof(UpdatePackRedPoint), _ => UpdatePackRedPoint()));
        }
        Player.GetPropController().SetPropertyChangeEventListener(
            "survey_submit", this, _ => NextFrameOnce(nameof(UpdateView), _ => UpdateView()));
        xSubObject("Server_time").SetListener(OnServerTime);
    }

    public void UpdateUI()
    {
        var isDebug = ResourceManager.serverConfig.GetBool("level_debug");
        xSubObject("SkillPreview").SetActive(isDebug);
        if (isDebug)
            xSubObject("SkillPreview").SetListener(ShowSkills);
        xWidget<XDate>("Server_time").StartDateTimeIncrease(
            TimeMgr.instance.GetServerLocalTime(),
            info_mat: Localization.NameValue(Localization.Get("server_time"), "{0}"),
            time_format: "yyyy-MM-dd HH:mm:ss");
        xLabel("uid").Text = "uid: " + Player.GetMainActorController().uid;
    }

    /// <summary>Starts a battle in which the first five heroes of the table demonstrate their skills.</summary>
    private static void ShowSkills()
    {
        var heroes = (ConfigManager.GetConfig("hero") ?? JsonTree.Empty).GetKeys().Take(5).ToList();
        Player.GetSkillController().OnStartCombat(heroes, heroes);
    }
}
