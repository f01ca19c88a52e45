using static Movra.Game.FlagState;

namespace Movra.Game;

/// <summary>
/// Shows the construction or repair of an alliance building: its progress, and the members who work on it.
/// </summary>
public class UIUnionBuildingBuild : SiteTroopsScreen
{
    public const string Screen = "UnionBuildingBuildUI";

    protected override bool ClosesOnJoining => !HasPublisher;

    /// <param name="data">The record of the building's map cell.</param>
    public static void Show(MAP_TP type, JsonTree? data, JsonTree? mapDetail) => OpenFor(Screen, type, data, mapDetail);

    public static void ShowKXY(MAP_TP type, string union_building_id, int k, int x, int y) =>
        Open(Screen, "type", (int)type, "union_building_id", union_building_id, "k", k, "x", x, "y", y, "is1157", true);

    [Callable]
    public void RefershData(JsonTree? info) => ShowBuilding(info);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_build", SendTroops);
        OnTap("btn_publish_mass", SendTroops);
        OnTap("DetailBtn", () => SiteRecord.ShowRules(m_type));
        OnTap("btnDestory", () =>
        {
            World.DestoryUnionBuilding(Location.K, Location.X, Location.Y);
            CloseWithPanel();
        });
    }

    protected override void Draw()
    {
        SetText("title", ZubUnionController.GetUnionBuildingName(m_union_building_id));
        xWidget<XSiteBanner>("banner").Show(m_union_building_id);
        SetActive("btnDestory", false);
        StopCountdowns();
        base.Draw();
    }

    protected override void DrawView()
    {
        var status = Site.Status;
        SetActive("nobodyWidget", !HasPublisher);
        SetActive("btn_build", status == FLAG_STATE_BUILDING);
        SetActive("btn_publish_mass", status is FLAG_STATE_FIRE or FLAG_STATE_DAMAGE);
        SetText("nobodyDes", Text(status == FLAG_STATE_NORMAL ? "noneed_reinforce" : "site_nobody"));
        SetActive("Publisher_Participant_Widget", HasPublisher);
        if (HasPublisher)
            xWidget<XPublisherParticipantInfo>("Publisher_Participant_Widget").ShowUI(this);
        SetText("label_des", status == FLAG_STATE_BUILDING ? Text("clanBuild_tips_12")
            : status is FLAG_STATE_NORMAL or FLAG_STATE_FIRE or FLAG_STATE_DAMAGE ? Text("clanBuild_tips_13") : "");
        SetActive("btnDestory", Union.status >= UnionRank.R4 && m_type != MAP_TP.RES && status == FLAG_STATE_BUILDING);
        StopCountdowns();
        UpdateCapacity();
        UpdateState();
        UpdateProgress();
    }

    private void StopCountdowns()
    {
        xWidget<XCountdown>("label_time").StopCountDown();
        xWidget<XCountdown>("invalidBg").StopCountDown();
    }

    private void UpdateCapacity()
    {
        var maxBuilders = Rules.GetInt("union_build_all");
        SetText("label_title", NameValue("word_build_capacity", NumberFormat.Fraction(currentSum, SoldiersLimit)));
        SetActive("buildMax", Site.Status is FLAG_STATE_BUILDING or FLAG_STATE_DAMAGE);
        SetText("builderNumLabel", NameValue(
            Site.Status == FLAG_STATE_BUILDING ? "word_builder_max" : "repair_team",
            NumberFormat.Fraction(Math.Min(maxBuilders, Members.Sum(XRallyInfoPanel.CountBuilders)), maxBuilders)));
    }

    private void UpdateState()
    {
        SetText("label_state", Site.Status switch
        {
            FLAG_STATE_BUILDING => Text("word_ConstructionProgress"),
            FLAG_STATE_NORMAL => Text("word_normal"),
            FLAG_STATE_FIRE => $"[BB0303]{Text("site_burning")}[-]",
            FLAG_STATE_DAMAGE =>
                Site.SecondsLeft > 0 ? Text("word_timer_repair") : $"[BB0303]{Text("word_damage")}[-]",
            FLAG_STATE_INVALID or FLAG_STATE_CAN_COLLECT => Text("word_invalid"),
            FLAG_STATE_COLLECTING => Text("march_state_5_4"),
            _ => "",
        });
        var left = Site.Tree.GetInt("mapResDetail.clearTime") - Now;
        SetActive("invalidBg", left > 0);
        if (left > 0)
            CountDown("invalidBg", left, CloseUI);
    }

    private void UpdateProgress()
    {
        var site = Site;
        var bar = xWidget<XBurnSliderBar>("Progress");
        bar.SetProgress(site.Hp, site.MaxHp, site.BarSprite);
        SetActive("ContainerTime", site.SecondsLeft > 0);
        if (site.SecondsLeft > 0)
            xWidget<XCountdown>("label_time").RunUntil(Now + site.SecondsLeft, CloseUI,
                left => ShowProgress(site.GetHpAt(left)));
        else if (site.Status is FLAG_STATE_BUILDING or FLAG_STATE_DAMAGE)
            ShowProgress(site.Hp);
        else if (site.Status == FLAG_STATE_FIRE)
            bar.StartBurn(site.BurnSpeed, site.Hp, site.MaxHp);

        void ShowProgress(float hp)
        {
            bar.SetProgressValue(hp, site.MaxHp);
            bar.SetValue(site.GetHpPercent(hp));
        }
    }
}
