namespace Movra.Game;

/// <summary>The panel of a cell where an army camps.</summary>
public class UIMapBlockStationedInfo() : TilePanel(MAP_TP.HOLD)
{
    private JsonTree ArmyOwner => data.GetSubJsonTree("mapCityDetail") ?? JsonTree.Empty;

    public static void Show(JsonTree blockData) => MapPanels.ShowAt("MapBlockStationedInfoUI", blockData);

    protected override void OnStart()
    {
        base.OnStart();
        CloseOnTap("BackBtn", () => World.ReqMarchBackOccupy(k, x, y));
        OnTap("ReviewBtn", () => UIMarchDetailInfo.ShowUI(JsonTree.Create("formation", ArmyOwner)));
        OnTap("ScoutBtn", () => ConfirmWar(Scout));
        OnTap("AttackBtn", () => ConfirmWar(() => ChooseArmy(MARCH_TP.MARCH_TP_OCCUPY, MARCH_TP.MARCH_TP_OCCUPY)));
        CloseOnTap("PlayerInfoBtn", () => UIViewLordInfo.Show(ArmyOwner.GetString("uid")));
    }

    protected override void Fill()
    {
        ShowLord(ArmyOwner, ArmyOwner.GetString("kid"));
        ShowTile(MapMgr.instance.GetTileIdByBuildType(MAP_TP.HOLD, 0));
        if (!IsAbroad && ArmyOwner.GetString("uid") == Lord.uidk)
            ActivateOnly("BtnInfo", "BackBtn", "ReviewBtn");
        else if (IsAbroad || Union.gid != "" && ArmyOwner.GetString("gid") == Union.gid)
            ActivateOnly("BtnInfo", "PlayerInfoBtn");
        else
            ActivateOnly("BtnInfo", "PlayerInfoBtn", "ScoutBtn", "AttackBtn");
    }
}
