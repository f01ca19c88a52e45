using static Movra.Game.FlagState;

namespace Movra.Game;

/// <summary>Shows one building in the alliance's list: its location and state, or a button to build it.</summary>
public sealed class XUnionBuildingCell : XUIBehaviour
{
    private const int CentreExists = 2;

    private MAP_TP m_type;
    private string m_buildId = "";

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubUnionController Union => Player.GetUnionController();

    private static bool IsAtWar => Player.GetCrossWarController().IsJoinCrossWar(false);

    /// <param name="entry">Contains "cfg_data", and either "server_data" for an existing building, or "isUnlock" and
    /// "isBuildTag".</param>
    public void ShowUI(MAP_TP type, JsonTree entry)
    {
        m_type = type;
        m_buildId = entry.GetString("cfg_data.id");
        var (built, isUnlocked) = (entry.GetSubJsonTree("server_data"), entry.GetBool("isUnlock", true));
        Object.SetText("label_title", type == MAP_TP.GUIDE_RES
            ? $"{Text("word_clan_mine")} {Text("Maincity_63")}{entry.GetInt("server_data.lv")}"
            : Text(type == MAP_TP.GUILD_FLAG && GlobalManager.SELF_IN_ANCIENT
                ? "flag_expedition" : entry.GetString("cfg_data.id_key")));
        xWidget<Sprite>("icon").SetSpriteName(entry.GetString("cfg_data.icon", "union_quarry"));
        xWidget<Sprite>("icon").Grey = !isUnlocked;
        Object.SetActive("btn_unlock", !isUnlocked);
        xSubObject("btn_unlock").SetListener(() => UIMgr.instance.ShowMessageBox(
            ZubUnionController.GetUnionBuildingUnlockTips(m_buildId), MessageBoxMode.CUSTOM_CLOSE, ["word_ok"],
            ["btn_lvse"], null, "word_unlockCondition"));
        Object.SetActive("btn_build", entry.GetBool("isBuildTag"));
        xSubObject("btn_build").SetListener(ChooseLocation);
        Object.SetActive("label_des2",
            type == MAP_TP.RES && built is null && Union.CheckUnionBuildingCanBuild(m_buildId) == CentreExists);
        Object.SetActive("built", built != null);
        if (built != null)
            ShowBuilt(new SiteRecord(built));
    }

    private static string Text(string key) => Localization.Get(key);

    private void ShowBuilt(SiteRecord site)
    {
        var (k, x, y) = site.Tree.GetPosition();
        var isIdle = site.Status == FLAG_STATE_INVALID
            || site is { IsInactive: true, Status: not (FLAG_STATE_BUILDING or FLAG_STATE_FIRE or FLAG_STATE_REMOVE) };
        xWidget<Sprite>("icon").Grey = isIdle;
        Object.SetText("label_pos", UnionTexts.Format("Maincity_147", k, x, y));
        Object.SetText("label_state", isIdle ? Text("word_invalid") : site.Status switch
        {
            FLAG_STATE_BUILDING => "[6CD14F]" + Text("Maincity_62"),
            FLAG_STATE_NORMAL => "[6CD14F]" + Text("word_normal"),
            FLAG_STATE_FIRE => "[EF7865]" + Text("site_burning"),
            FLAG_STATE_DAMAGE => "[EF7865]" + Text("word_damage"),
            FLAG_STATE_CAN_COLLECT => "[3DC8FF]" + Text("march_state_5_5"),
            FLAG_STATE_COLLECTING => "[6CD14F]" + Text("march_state_5_4"),
            FLAG_STATE_REMOVE => "[EF7865]" + Text("notice_indemolition"),
            _ => "",
        });
        var isGatherable = site.Status is FLAG_STATE_CAN_COLLECT or FLAG_STATE_COLLECTING;
        Object.SetActive("label_pro", site.Status is not (FLAG_STATE_NULL or FLAG_STATE_REMOVE));
        var bar = xWidget<XBurnSliderBar>("label_pro");
        bar.SetProgress(site.Hp, site.MaxHp, site.BarSprite);
        bar.SetValue(!isGatherable ? site.GetHpPercent(site.Hp)
            : site.Tree.GetInt("marginNum") < 1
            ? Text("msg_charge_max") : UnionTexts.FormatAmount(site.Tree, "marginNum"));
        Object.SetActive("icon_building", site.Status == FLAG_STATE_BUILDING && site.Tree.GetInt("showPlus") == 1);
        xSubObject("icon_building").SetListener(() => Join(k, x, y));
        // A tap shows the building on the map if its position is known.
        Object.SetListener(() =>
        {
            if (k != 0 && x != 0 && y != 0)
                UIWorldMap.GoTo(k, x, y);
        });
    }

    private void Join(int k, int x, int y)
    {
        if (IsAtWar || Player.GetMainActorController().k != k)
        {
            UIMgr.instance.ShowMessage(IsAtWar ? "Maincity_305" : "msg_map1_ac", true);
            return;
        }
        if (UIMain.inWorld)
            UIWorldMap.GoTo(k, x, y);
        UIUnionBuildingBuild.ShowKXY(m_type, m_buildId, k, x, y);
        UIMgr.instance.CloseUI(UIUnionBuilding.Screen);
        UIMgr.instance.CloseUI(UIStrongestUnion.Screen);
    }

    private void ChooseLocation()
    {
        var playerInfo = Player.GetZubPropController();
        var errorKey = IsAtWar ? "site_at_war"
            : playerInfo.isCrossServer ? "Maincity_305"
            : Union.status < UnionRank.R4 ? "msg_leaderNofficer_only"
            : m_type == MAP_TP.GUILD_FLAG && Union.GetUnionFlagNums() >= Union.GetCanBuildUnionFlagMaxNums()
                ? "notice_flagclan_max"
            : null;
        if (errorKey != null)
        {
            UIMgr.instance.ShowMessage(errorKey, true);
            return;
        }
        // Opens the map at the player's castle. A map that is already open keeps its position.
        var (x, y) = UIMgr.instance.IsUIActive(UIWorldMap.Screen) ? (-1, -1) : (playerInfo.x, playerInfo.y);
        UIWorldMap.GoTo(0, x, y, m_buildId);
    }
}
