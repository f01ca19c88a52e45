using Movra.Engine;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Items;

/// <summary>The bag and the speed-up screens on a real server.</summary>
public sealed class BagScreenTests() : ServerTest("""
    {"bagView":{"item_list":{"RES_W1":1,"RES_W2":5,"GIFT_BOX":1,"SPDB4":2,"SPDB1":3}},"maincity":{"building_list":{"1":{"build_lv":4},"2":{"build_lv":4}}},
     "user_info":{"score":{"D":1000,"W":900000,"R":900000,"S":900000,"I":900000,"G":900000}}}
    """)
{
    [Fact]
    public void Packages_are_used_from_the_bag_one_at_once_and_several_by_choice()
    {
        var player = EnterGame();
        var (store, items) = (player.GetPropController()!, player.GetZubItemController()!);
        var wood = store.GetInt("user_info.score.W");
        UIPacket.ShowUI(enPackType.Resource);
        var bag = Screen("PacketUI");

        Click(bag, "list/0");
        Assert.True(bag.xSubObject("PacketTip")!.ActiveInHierarchy);
        Click(bag, "tip_useBtn");
        WaitFor(() => items.GetItemCount("RES_W1") == 0);
        Assert.Equal(wood + 1000, store.GetInt("user_info.score.W"));

        WaitFor(() => !bag.xSubObject("PacketTip")!.ActiveInHierarchy);
        Click(bag, "list/0");
        Click(bag, "tip_useBtn");
        var chooser = Screen("UseItemsUI");
        chooser.xWidget<XNumSelectProcessBar>("NumSelectBar")!.SetNum(3);
        Click(chooser, "use");
        WaitFor(() => items.GetItemCount("RES_W2") == 2);
        Assert.Equal(wood + 16_000, store.GetInt("user_info.score.W"));
    }

    [Fact]
    public void Speed_ups_bring_the_end_nearer_until_the_screen_closes()
    {
        var player = EnterGame();
        var city = player.GetZubCityController()!;
        var sent = false;
        city.UpgradeBuilding("B1", "1", 0, _ => sent = true);
        WaitFor(() => sent);
        var work = city.GetBuildQueueData("1")!;
        var (start, end) = (work.GetInt("start_time"), work.GetInt("time"));
        UIUseSpeedItem.Show(15, end, end - start, "1", choice => city.AccelBuildingUpgrade(
            choice.GetString("itemId"), choice.GetInt("use_num"), "1", 15, null), false, false);

        var screen = Screen("UseSpeedItemUI");
        var rows = screen.xWidget<XList>("list")!;
        var row = rows.First(row => row.GetWidget<XZubViewBox>("vb")!.m_itemId == "SPDB1").Object;
        Click(row.FindSubObjectRecursive("UseBtn")!);
        var chooser = Screen("UseSpeedItemsUI");
        chooser.xWidget<XNumSelectProcessBar>("NumSelectBar")!.SetNum(2);
        Click(chooser, "use");

        WaitFor(() => player.GetZubItemController()!.GetItemCount("SPDB1") == 1);
        Assert.Equal(end - 120, city.GetBuildQueueData("1")!.GetInt("time"));
        UIMgr.instance.eventService.FireEvent("building_use_item", JsonTree.Create("obj", "1", "type", 15, "time", TimeMgr.instance.GetTimeStamp()));
        WaitFor(() => !UIMgr.instance.IsUIActive("UseSpeedItemUI"));
    }

    private XUI Screen(string name)
    {
        WaitFor(() => UIMgr.instance.GetUI(name) is { } go && go.GetComponent<XUI>()!.IsInitOver());
        Host.Run(0.3f);
        return UIMgr.instance.GetUI(name)!.GetComponent<XUI>()!;
    }

    private void Click(XUI screen, string name) => Click(screen.xSubObject(name)!);

    private void Click(SceneObject target)
    {
        PointerEvents.Current.ClickOn(target);
        Host.Frame(1 / 60f);
    }
}
