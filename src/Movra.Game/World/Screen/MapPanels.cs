/*
 * Decides which panel opens for a cell of the map. Show and ShowAt open a screen by name and do
 * nothing while a building is being placed. ShowFor instead picks the screen from the cell's type
 * and, for resources, from their kind or state.
 */
namespace Movra.Game;

/// <summary>Opens the panel of the object on a cell, unless the player is placing a building.</summary>
internal static class MapPanels
{
    public static void Show(string screen, JsonTree arguments)
    {
        if (!WorldController.isUnionBuildingWantBuild())
            UIMgr.instance.ShowUI(screen, arguments);
    }

    /// <summary>
    /// Hands over only the kingdom and coordinates, not the rest of the cell.
    /// </summary>
    public static void ShowAt(string screen, JsonTree cell) => Show(screen, PositionOf(cell));

    /// <param name="detail">The cell's details that the server has just sent.</param>
    public static void ShowFor(JsonTree cell, JsonTree detail)
    {
        var kind = (ResType)cell.IdNumber();
        // The status is read only for an alliance's resources. Others get FLAG_STATE_NULL, so the
        // state cases below can't match them.
        var state = WorldController.IsUnionRes(kind)
            ? (FlagState)detail.GetInt("mapResDetail.status")
            : FlagState.FLAG_STATE_NULL;
        // RES cells are split three ways: ordinary kinds and alliance resources ready for
        // collecting share the mine's panel, while those under construction open the building's.
        // An alliance resource in another state opens nothing.
        switch (cell.CellType())
        {
            case MAP_TP.CITY:
                UIPlayerCastle.Show(cell);
                break;
            case MAP_TP.HOLD:
                UIMapBlockStationedInfo.Show(cell);
                break;
            case MAP_TP.RES when kind is >= ResType.R and <= ResType.D:
            case MAP_TP.RES when state is FlagState.FLAG_STATE_CAN_COLLECT or FlagState.FLAG_STATE_COLLECTING:
                UIWorldResourcesMine.Show(cell);
                break;
            case MAP_TP.NPC:
                UIWorldMonster.Show(cell);
                break;
            case MAP_TP.BOSS:
                UIWorldDungeon.Show(cell);
                break;
            case MAP_TP.WONDER:
                UIWonderCastle.Show(cell);
                break;
            case MAP_TP.RES when state == FlagState.FLAG_STATE_BUILDING:
            case MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG or MAP_TP.GUIDE_RES:
                // Takes the server's details as well, unlike the other panels, which get just the
                // cell.
                UIUnionBuildingOperation.Show(cell, detail);
                break;
        }
    }

    private static JsonTree PositionOf(JsonTree cell) =>
        MapRecords.CreatePosition(cell.GetInt("k"), cell.GetInt("x"), cell.GetInt("y"));
}
