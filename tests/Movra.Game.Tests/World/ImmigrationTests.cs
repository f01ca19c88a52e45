/*
 * Looks at kingdom 2 from the home kingdom, picks a free cell there and moves the castle through
 * the cell's panel and two confirmations. The result is checked in the player's own data, in his
 * items and on the map, and afterwards kingdom 1 must still open from the globe.
 */
namespace Movra.Game.Tests.World;

/// <summary>Tests moving a new player's castle to another kingdom by tapping, with a real server.</summary>
public sealed class ImmigrationTests() : MapTapTest(
    """{"maincity": {"building_list": {"1": {"build_lv": 6}}}, "user_info": {"score": {"R": 9000000}}}""", "new")
{
    private const int HomeKingdom = 1, OtherKingdom = 2;

    private static ZubPropController PlayerInfo => GlobalManager.main_actor!.GetZubPropController();

    [Fact]
    public void A_new_player_moves_to_another_kingdom()
    {
        EnterMap();
        UIWorldMap.ShowAndMove(PlayerInfo.x, PlayerInfo.y, false, OtherKingdom, null, null, true);
        // The cells have to be loaded before a place is chosen, because IsFree takes a missing
        // cell for an empty one.
        WaitFor(() => PlayerInfo.isCrossServer && World.mapGridList.Count > 0 && !Screens.IsUIActive("CloudLoadingUI"));
        // Tries nine cells to the right in steps of two. From x = 100 these are 102, 104 and so on
        // up to 118, and First throws if none is free.
        var position =
            Enumerable.Range(1, 9).Select(step => (OtherKingdom, X: PlayerInfo.x + (2 * step), PlayerInfo.y))
                .First(IsFree);

        UIMapBlockInfo.Show(OtherKingdom, position.X, position.y);
        Tap("MapBlockInfoUI", "TransferBtn");
        PressOk();
        Tap("ImmigrationUI", "Btn");
        // Confirms a second dialog, which opens because the player owns more than the warehouse protects.
        PressOk();

        WaitFor(() => (PlayerInfo.k_lord, PlayerInfo.x, PlayerInfo.y) == position && !PlayerInfo.isCrossServer);
        WaitFor(() => GlobalManager.main_actor!.GetItemController().GetItemCount("TRANSFER_NOVICE") == 0);
        WaitFor(() =>
            World.GetMapGridData(OtherKingdom, position.X, position.y)?.GetString("uid") == ZubPropController.uidk);

        UIEarthWorld.Show();
        WaitFor(() => Screens.IsUIActive(UIEarthWorld.Screen));
        Assert.True(Screens.GetUI(UIEarthWorld.Screen)!.Need<UIEarthWorld>().EnterKingdom(HomeKingdom));
    }

    /// <summary>
    /// A cell is free when its ground is normal and nothing stands on it.
    /// </summary>
    private static bool IsFree((int K, int X, int Y) position) =>
        MapMgr.instance.GetTileProperty(position.X, position.Y, "type") == EnumKingdom.TITLE_normal
        && (World.GetMapGridData(position.K, position.X, position.Y)?.CellType() ?? MAP_TP.NULL) == MAP_TP.NULL;
}
