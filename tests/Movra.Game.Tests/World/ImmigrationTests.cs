namespace Movra.Game.Tests.World;

/// <summary>A newcomer moves to another kingdom by taps, with a real server.</summary>
public sealed class ImmigrationTests() : MapTapTest(
    """{"maincity": {"building_list": {"1": {"build_lv": 6}}}, "user_info": {"score": {"R": 9000000}}}""", "new")
{
    private const int Abroad = 2;

    private static ZubPropController PlayerInfo => GlobalManager.main_actor!.GetZubPropController();

    [Fact]
    public void A_newcomer_moves_into_another_kingdom_and_is_at_home_there()
    {
        EnterMap();
        UIWorldMap.ShowAndMove(PlayerInfo.x, PlayerInfo.y, false, Abroad, null, null, true);
        WaitFor(() => PlayerInfo.isCrossServer && World.mapGridList.Count > 0 && !Screens.IsUIActive("CloudLoadingUI"));
        var place =
            Enumerable.Range(1, 9).Select(step => (Abroad, X: PlayerInfo.x + (2 * step), PlayerInfo.y)).First(IsFree);

        UIMapBlockInfo.Show(Abroad, place.X, place.y);
        Tap("MapBlockInfoUI", "TransferBtn");
        Agree();
        Tap("ImmigrationUI", "Btn");
        // He owns more than his warehouse protects.
        Agree();

        WaitFor(() => (PlayerInfo.k_lord, PlayerInfo.x, PlayerInfo.y) == place && !PlayerInfo.isCrossServer);
        WaitFor(() => GlobalManager.main_actor!.GetItemController().GetItemCount("TRANSFER_NOVICE") == 0);
        WaitFor(() => World.GetMapGridData(Abroad, place.X, place.y)?.GetString("uid") == ZubPropController.uidk);
    }

    private static bool IsFree((int K, int X, int Y) place) =>
        MapMgr.instance.GetTileProperty(place.X, place.Y, "type") == EnumKingdom.TITLE_normal
        && (World.GetMapGridData(place.K, place.X, place.Y)?.CellType() ?? MAP_TP.NULL) == MAP_TP.NULL;
}
