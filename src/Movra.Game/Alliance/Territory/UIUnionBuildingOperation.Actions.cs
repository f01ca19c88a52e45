using static Movra.Game.FlagState;
using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// The panel's buttons, which depend on who has built the building and who holds it now.
public partial class UIUnionBuildingOperation
{
    private string[] VisibleButtons => (IsPlayersAlliance("gid"), IsPlayersAlliance("createGid"), Site.Status) switch
    {
        _ when m_tp == MAP_TP.GUIDE_RES || mapDetail.IsEmpty || k != PlayerInfo.k_lord => [],
        (_, _, FLAG_STATE_REMOVE) => [],
        (_, var isBuilder, FLAG_STATE_CAN_COLLECT or FLAG_STATE_COLLECTING) when m_tp == MAP_TP.RES => isBuilder
            ? ["btnCollection"]
            : [],
        (false, _, FLAG_STATE_BUILDING) when m_tp == MAP_TP.RES => [],
        (true, var isBuilder, FLAG_STATE_BUILDING) when isBuilder || m_tp == MAP_TP.RES =>
            Site.SecondsLeft > 0 ? ["btnBuilding", "btnBuildingSpeed"] : ["btnBuilding"],
        (true, true, FLAG_STATE_NORMAL or FLAG_STATE_FIRE or FLAG_STATE_DAMAGE) =>
            m_tp == MAP_TP.RES ? ["btnInfo"] : ["btnInfo", "btnHelp"],
        (true, true, _) => [],
        (false, true, _) => ["btnInfo", "btnMassAttack", "btnScout", "btnAttack"],
        (false, false, _) => ["btnMassAttack", "btnScout", "btnAttack"],
        (true, false, _) => ["btnGarrisonInfo", "btnFireSpeed"],
    };

    private void UpdateBtnInfo()
    {
        ActivateOnly("BtnInfo", VisibleButtons);
        SetActive("BtnInfo", VisibleButtons.Length > 0);
    }

    private void BindActions()
    {
        OnTap("btnBuilding", () =>
        {
            if (!IsAbroad)
                UIUnionBuildingBuild.Show(m_tp, m_msg, mapDetail);
        });
        OnMarchTap("btnHelp", MARCH_TP_GUILD_BUILD, () =>
        {
            UIUnionBuildingBuild.Show(m_tp, m_msg, mapDetail);
            CloseUI();
        });
        OnTap("btnInfo", () =>
        {
            if (IsAbroad)
                return;
            UIUnionFortressDetail.Show(JsonTree.Create(
                "k", k, "x", x, "y", y, "tp", (int)m_tp, "buildId", Site.BuildId, "mapCellData", m_msg,
                "mapDetail", mapDetail));
            CloseUI();
        });
        OnTap("btnCollection", () => UISelectArmyToMarch.ShowCollection(
            CellPosition, mapDetail.GetInt("maxNum"), WorldController.GetResIcon(m_msg.IdNumber()),
            CreateMarchCallback(MARCH_TP_COLLECT, -1), ""));
        OnMarchTap("btnScout", MARCH_TP_SCOUT, () => ConfirmWar(Scout));
        OnTap("btnMassAttack", () =>
        {
            if (CheckCanRally())
                ConfirmAttack(CellPosition, MARCH_TP_MASS_PUBLISH, WhileOpen(Rally), CloseUI);
        });
        OnTap("btnAttack", () =>
        {
            if (Check(Union.gid != "", "msg_site_needs_alliance"))
                ConfirmAttack(CellPosition, MARCH_TP_ATK_PLAYER, presets => UISelectArmyToMarch.Show(
                    MARCH_TP_ATK_PLAYER, CellPosition, CreateMarchCallback(MARCH_TP_ATK_PLAYER, 0), null, presets),
                    CloseUI);
        });
        OnTap("btnGarrisonInfo", () => UIUnionBuildGarrison.Show(m_tp, m_msg, mapDetail));
        OnTap("btnBuildingSpeed", () => UISpeedUnionBuilding.Show(m_tp, m_msg, data));
        OnTap("btnFireSpeed", () => UISpeedUnionBuilding.Show(m_tp, m_msg, data));
        OnTap("ResDetailBtn", static () => UIRule.Show(
            RULE_TYPE.COMMON,
            Text(GlobalManager.SELF_IN_ANCIENT ? "clanTerritory_rule1_ancient" : "clanTerritory_rule1"),
            "word_ruleDescription"));
    }

    private UIEventCallback CreateMarchCallback(MARCH_TP type, int attacks) => formation =>
    {
        SendMarch(CellPosition, type, formation, attacks);
        CloseUI();
    };
}
