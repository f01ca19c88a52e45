namespace Movra.Game;

/// <summary>The panel of a lair or of the rebels' portal. Both can only be attacked by a rally.</summary>
public class UIWorldDungeon() : TilePanel(MAP_TP.BOSS)
{
    private const string PortalPath = "rebel.checkingProtal";
    private const int DarkLair = 1;

    private string id => Args.GetString("info.id");

    /// <param name="data">The map record of the lair's cell.</param>
    public static void Show(JsonTree data) => MapPanels.Show("WorldDungeonUI", data);

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListener(PortalPath, this, _ => ShowRebelInfo());
        OnTap("DetailBtn", () => UIWorldRuleDetail.Show(data));
        OnTap("DiamondItem", static () => UIWorldRuleDetail.Show("cave_desc_bonus"));
        OnMarchTap("Scout", MARCH_TP.MARCH_TP_SCOUT, Scout);
        OnMarchTap("Rally", MARCH_TP.MARCH_TP_MASS_PUBLISH, () =>
        {
            if (CheckCanRally())
                Rally();
        });
    }

    protected override void Fill()
    {
        PlayOpenSound("click_mw");
        var (row, isPortal) =
            (ConfigManager.GetConfig("kelda_lair", id) ?? JsonTree.Empty, id == WorldController.RebelLair);
        SetNameByKey(id, isPortal ? "" : $" Lv.{Args.GetInt("lv")}");
        if (row.GetString("lair_monster") is { Length: > 0 } monster)
            SetSprite("TileIcon", monster + "_stand_01");
        else
            ShowTile(MapMgr.instance.GetTileIdByBuildType(MAP_TP.BOSS, 0));
        var portrait = row.GetString("hero_head");
        SetSprite("BossIcon", isPortal
            ? "icon_panjun" : ConfigManager.Table("hero").GetString(portrait + ".icon", portrait));
        SetActive("NestInfo", !isPortal);
        SetActive("NestFacts", !isPortal);
        SetActive("RebelInfo", isPortal);
        GreyOutAbroad("Scout", "Rally");
        SetActive("rewardInfo", row.GetInt("lair_type") == DarkLair);
        xWidget<XZubViewBox>("lairReward").Clear();
        if (row.GetSubJsonTree("de_id")?.Keys.FirstOrDefault() is { } reward)
            xWidget<XZubViewBox>("lairReward").SetItem(reward, 1);
        if (isPortal)
            ShowRebelInfo();
        if (data.GetSubJsonTree("mapBossDetail") is not { } lair)
            return;
        SetText("CombatPower", lair.GetInt64("power"));
        ShowTimeLeft("CountDown", lair);
        SetActive("SummonerInfo", lair.GetString("name") != "");
        SetText("SummonerName", WithAllianceTag(lair.GetString("gSName"), lair.GetString("name")));
    }

    private void ShowRebelInfo()
    {
        if (!IsActive() || Store.GetSubJsonTree(PortalPath) is not { } portal)
            return;
        SetText("IndexNum", portal.GetInt("index"));
        SetText("GName", WithAllianceTag(portal.GetString("gSName"), portal.GetString("gFName")));
        if (portal.GetInt("nextTime") > 0)
            CountDown("NextTime", portal.GetInt("nextTime"), Draw);
        CountDown("CurActTime", portal.GetInt("lastTime"), () =>
        {
            UIMgr.instance.OnEvent(UIWorldMap.Screen, "OnReqMapData");
            CloseWithMessage("msg_event_end");
        });
    }
}
