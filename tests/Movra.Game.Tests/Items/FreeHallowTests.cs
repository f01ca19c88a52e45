/*
 * Checks that a worn hallow pays for one use of its item in place of the bag, for constructions
 * and for trainings. Client calls and raw server requests are mixed: the client must choose the
 * hallow by itself, while the raw requests show that the server enforces the rules too. A
 * construction or training has to be started first, so that there is something to speed up.
 */
namespace Movra.Game.Tests.Items;

public class FreeHallowTests() : ServerTest("""
    {"lord":{"hallows":{"list":{"HALLOWS_3":{"on":1,"u_t":0},"HALLOWS_4":{"on":0,"u_t":0}}}},"bagView":{"item_list":{"SPD3":2}}}
    """)
{
    [Fact]
    public void A_worn_hallow_provides_its_item_once_without_using_up_those_in_the_bag()
    {
        var player = EnterGame();
        var itemController = player.GetZubItemController();
        // HALLOWS_4 isn't worn, and HALLOWS_3 is worn but provides a different item, so the server
        // must reject both.
        Assert.Equal("msg_impossible_check",
            Request("BuildingAction.useMainCityBuff", "buffId", "ARMYATK_24", "hallowsId", "HALLOWS_4").error);
        Assert.Equal("msg_impossible_check",
            Request("BuildingAction.useMainCityBuff", "buffId", "ARMYATK_24", "hallowsId", "HALLOWS_3").error);

        Assert.Equal("ok", Request("BuildingAction.buildingUpgrade", "build_idu", 1, "queue", 1).error);
        var isDone = false;
        itemController.UseBuildingSpeedItems("1", "SPD3", 1, 1, _ => isDone = true, 1);
        WaitFor(() => isDone);
        // The bag still holds its 2 items on the client and on the server, so the hallow paid for
        // the use.
        Assert.Equal((2, 2),
            (itemController.GetItemCount("SPD3"), Request("IndexAction.run").res.GetInt("bagView.item_list.SPD3")));
        Assert.Equal("", player.GetHallowrController().FreeItemId);

        Assert.Equal("ok", Request("BuildingAction.buildingUpgrade", "build_idu", 2, "queue", 1).error);
        // Names the used hallow explicitly, because the client would no longer offer it.
        var secondUse =
            Request("BuildingAction.buildUseItem", "build_idu", 2, "item_id", "SPD3", "num_item", 1, "type", 1,
                "hallowsId",
                "HALLOWS_3");
        Assert.Equal("msg_impossible_check", secondUse.error);
    }

    [Fact]
    public void It_also_replaces_the_item_that_speeds_up_a_training()
    {
        var player = EnterGame();
        Assert.Equal("ok", Request("BuildingAction.trainSoldier",
            "build_idu", 41, "soldier_id", "S1", "num_soldier", 10, "quick", 0).error);
        player.GetZubItemController().UseSpeedItems("SPD3", 1, 2, "41", "", null, (int)enItemType.TRAIN_SPEED_UP);
        // The free item's id becomes empty once the hallow is used, which shows that the reply has
        // arrived.
        WaitFor(() => player.GetHallowrController().FreeItemId.Length == 0);
        Assert.Equal(2, Request("IndexAction.run").res.GetInt("bagView.item_list.SPD3"));
    }
}
