using static Movra.Game.FlagState;

namespace Movra.Game;

/// <summary>
/// The map panel of an alliance's fort, flag or mine, or of its resource centre while that is under construction.
/// </summary>
public partial class UIUnionBuildingOperation() : TilePanel(MAP_TP.GUILD_FLAG)
{
    public const string Screen = "UnionBuildingOperationUI";

    private const int SecondsPerHour = 3600, RateSuffixLength = 4;

    protected override string LinkPrefix => WithAllianceTag(mapDetail.GetString("gSName"), "");

    private JsonTree m_msg => Args.GetSubJsonTree("info") ?? JsonTree.Empty;

    private MAP_TP m_tp => m_msg.CellType();

    private SiteRecord Site => SiteRecord.FromCellDetails(data, m_tp);

    private JsonTree mapDetail => Site.Tree;

    public static void Show(JsonTree info, JsonTree detail) =>
        MapPanels.Show(Screen, JsonTree.Create("info", info, "detail", detail));

    protected override void OnStart()
    {
        base.OnStart();
        HandleMessage(ZubMsgNo.ACK_MAP_GRID_DETAIL, OnDetail);
        HandleMessage(ZubMsgNo.ACK_GROUP_BUILD_QUICK_INFO, ApplyChanges);
        HandleMessage(ZubMsgNo.ACK_GROUP_BUILD_BURN_QUICK_INFO, ApplyChanges);
        BindActions();
    }

    protected override void Draw()
    {
        ShowCell(m_msg, m_tp, Args.GetSubJsonTree("detail"));
        SetActive("unionFlag", m_tp != MAP_TP.GUILD_BASE);
    }

    protected override void Fill()
    {
        if (m_tp == MAP_TP.RES && HasChanged && Site.Status is FLAG_STATE_CAN_COLLECT or FLAG_STATE_COLLECTING)
        {
            // Opens the panel for gathering instead, because the resource centre has been finished in the meantime.
            CloseUI();
            UIWorldResourcesMine.Show(m_msg);
            return;
        }
        var isOre = m_tp == MAP_TP.GUIDE_RES;
        // Mines have no tile of their own. The map shows them as gold mines, too.
        ShowTile(isOre ? MapMgr.instance.GetTileIdByBuildType(MAP_TP.RES, (int)ResType.GG)
            : MapMgr.instance.GetTileIdByBuildType(m_tp, m_tp == MAP_TP.RES ? m_msg.IdNumber() : 0));
        SetActive("ResMineInfo", isOre);
        SetActive("BuildingInfo", !isOre);
        SetActive("crest", mapDetail.GetString("gImg") != "");
        SetSprite("flagIcon", mapDetail.GetString("gImg", "null"));
        xWidget<XCountdown>("count_down").StopCountDown();
        xWidget<XCountdown>("desCountDown").StopCountDown();
        UpdateBtnInfo();
        if (isOre)
        {
            UpdataResMine();
            return;
        }
        SetNames(
            ZubUnionController.GetUnionBuildingName(Site.BuildId),
            LocalizationMgr.languageShortCode == "en" ? "" : ZubUnionController.GetUnionBuildingNameEn(Site.BuildId));
        UpdateUnionInfo();
        UpdateState();
        UpdateProgress();
        UpdateCountdowns();
    }

    private void ApplyChanges(JsonTree changes)
    {
        Site.ApplyChanges(changes);
        Fill();
    }

    private string FormatAllianceName(string kingdomKey, string tagKey, string nameKey) =>
        (mapDetail.GetInt(kingdomKey) is > 0 and var homeKingdom && homeKingdom != k ? $"#{homeKingdom} " : "")
        + WithAllianceTag(mapDetail.GetString(tagKey), mapDetail.GetString(nameKey));

    private void UpdateUnionInfo()
    {
        SetText("UnionTip", Text("teleport_function_38",
            mapDetail.GetString("createGSName") == ""
                ? Text("word_notHaveing")
                : FormatAllianceName("oKid", "createGSName", "createGName")));
        SetActive("BelongUnionTip", m_tp != MAP_TP.RES);
        var colour = mapDetail.GetString("createGid") == mapDetail.GetString("gid") ? "[636363]" : "[FF0000]";
        SetText("BelongUnionTip",
            NameValue("word_clan_occupy", $"{colour}{FormatAllianceName("gKid", "gSName", "gname")}[-]"));
        SetText("KingTip", Text("teleport_function_39", k) + OriginText(data.GetInt("mapFlagDetail.gKid")));
    }

    private void UpdateState() => SetText("label_state", Site.Status switch
    {
        FLAG_STATE_BUILDING => $"[6CD14F]{Text("Maincity_62")}[-]",
        FLAG_STATE_FIRE => $"[FF0000]{Text("site_burning")}[-]",
        FLAG_STATE_REMOVE => $"[FF0000]{Text("notice_indemolition")}[-]",
        FLAG_STATE_NORMAL when !Site.IsInactive => $"[6CD14F]{Text("word_normal")}[-]",
        FLAG_STATE_DAMAGE when !Site.IsInactive => $"[FF0000]{Text("word_damage")}[-]",
        FLAG_STATE_NORMAL or FLAG_STATE_DAMAGE or FLAG_STATE_INVALID => Text("word_invalid"),
        _ => "",
    });

    private void UpdateProgress()
    {
        var site = Site;
        var bar = xWidget<XBurnSliderBar>("Progress");
        bar.SetProgress(site.Hp, site.MaxHp, site.BarSprite);
        SetText("label_value",
            Text(site.Status == FLAG_STATE_BUILDING ? "word_ConstructionProgress" : "word_durability"));
        SetActive("fire_count_down_info", site.Status == FLAG_STATE_FIRE);
        ShowFire(site.Hp);
        if (site.Status == FLAG_STATE_FIRE)
            bar.StartBurn(site.BurnSpeed, site.Hp, site.MaxHp, (hp, _) => ShowFire(hp));
        else if (site.Status == FLAG_STATE_BUILDING)
            ShowConstruction(site.Hp);
    }

    private void ShowFire(int hp)
    {
        var (key, time) = Site.GetFireEnd(hp);
        SetText("fire_end", Text(key));
        SetText("fire_count_down", time);
    }

    private void ShowConstruction(float hp)
    {
        xWidget<XBurnSliderBar>("Progress").SetProgressValue(hp, Site.MaxHp);
        xWidget<XBurnSliderBar>("Progress").SetValue(Site.GetHpPercent(hp));
    }

    private void UpdateCountdowns()
    {
        var site = Site;
        var clearTime = mapDetail.GetInt("clearTime");
        var isUnderConstruction = site.Status == FLAG_STATE_BUILDING && site.SecondsLeft > 0;
        var isDemolished = site.Status == FLAG_STATE_REMOVE && clearTime > Now;
        SetActive("remaining", isUnderConstruction || isDemolished);
        if (isUnderConstruction)
            xWidget<XCountdown>("count_down").RunUntil(Now + site.SecondsLeft, CloseUI,
                left => ShowConstruction(site.GetHpAt(left)));
        else if (isDemolished)
            CountDown("count_down", clearTime - Now, CloseUI);
        var expires = site.Status == FLAG_STATE_BUILDING && clearTime > Now && IsPlayersAlliance("gid");
        SetActive("des", expires);
        if (expires)
            CountDown("desCountDown", clearTime - Now, CloseUI);
    }

    private bool IsPlayersAlliance(string idKey) => Union.gid != "" && mapDetail.GetString(idKey) == Union.gid;

    private void UpdataResMine()
    {
        SetNameByKey("word_clan_mine", $" Lv.{mapDetail.GetInt("lv")}");
        SetText("Union", Text("teleport_function_38", mapDetail.GetString("gid") == "" ? Text("word_notHaveing")
            : $"[{(IsPlayersAlliance("gid") ? "3DC8FF" : "FF0000")}]"
                + $"{WithAllianceTag(mapDetail.GetString("gSName"), mapDetail.GetString("gname"))}[-]"));
        var rates = ConfigManager.GetConfig(GlobalManager.IS_ANCIENT ? "ancient_map_coordinate" : "map_coordinate")
            ?.GetSubJsonTree(mapDetail.GetString("id") + ".produce_spd") ?? JsonTree.Empty;
        List("List").Fill(rates.Keys, (line, key) => line.Need<XIconCount>().SetIconValue(
            UnionTexts.GetItemRow(key[..^RateSuffixLength]).GetString("iconName"),
            $"+{(int)MathF.Round(rates.GetFloat(key) * SecondsPerHour)}/h"));
    }
}
