using Movra.Engine;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Hud;

/// <summary>The main screen over the city follows the player's store by itself.</summary>
public sealed class MainScreenTests : GameTest
{
    private SceneObject Player { get; set; } = null!;

    private PropController Store => Player.GetPropController()!;

    private UIMain Main { get; set; } = null!;

    private static int Now => TimeMgr.instance.GetTimeStamp();

    [Fact]
    public void Shows_what_the_lord_owns_and_what_changes()
    {
        Open();
        Assert.Equal("1.2K", Text("Resources/D/combatPower"));
        Assert.Equal("5", Text("Level"));

        Store.UpdatePropertySet(new JsonTree { ["user_info.score.D"] = 99, ["user_info.score.W"] = 120, ["lord.lv"] = 6 });

        Assert.Equal("99", Text("Resources/D/combatPower"));
        Assert.Equal("120", Text("Resources/W"));
        Assert.Equal("6", Text("Level"));
    }

    [Fact]
    public void Lists_a_cell_for_each_builder_at_work_and_else_a_free_one()
    {
        Open();
        Assert.Equal(["Maincity_252", "Maincity_253"], Cells());

        Store.UpdatePropertySet(new JsonTree
        {
            ["maincity.queue"] = JsonTree.Parse($$$"""
                {"1":{"time":{{{Now + 100}}},"build_idu":"41"},"2":{"time":{{{Now + 200}}},"build_idu":"1"},"3":{"time":{{{Now + 200}}},"build_idu":"99"} }
                """),
        });
        Host.Frame(0.1f);

        Assert.Equal(["build_name_B7 Lv.4", "build_name_B1 Lv.3", "Maincity_253"], Cells());
    }

    [Fact]
    public void Locked_entrances_are_grey_and_say_why()
    {
        Open();
        var locked = Main.xSubObject("bottomList/HERO")!;
        Assert.True(locked.FindDeep("Icon")!.GetComponent<Widget>()!.Grey);

        PointerEvents.Current.ClickOn(locked.FindDeep("Icon")!);
        Host.Run(0.5f);

        Assert.True(UIMgr.instance.IsUIActive("AutoHiddenMessageUI"));
    }

    [Fact]
    public void An_offer_counts_from_the_login_on()
    {
        Open();
        TimeMgr.instance.LoginTime = Now - 100;
        Player.GetComponent<ZubMsgDispatch>()!.Dispatch(
            ZubMsgNo.ACK_REEVENGE_PAY, JsonTree.Create("type", "avenge", "payId", "7", "lastTime", 600, "buyNum", 0));
        Assert.InRange(Store.GetInt("revenge_pay.last_time"), 699, 701);

        Player.GetComponent<ZubMsgDispatch>()!.Dispatch(ZubMsgNo.ACK_REEVENGE_PAY, JsonTree.Create("type", "other", "payId", "8", "lastTime", 600));
        Assert.Equal("7", Store.GetString("revenge_pay.pay_id"));
    }

    private void Open()
    {
        Player = CreatePlayer(JsonTree.Parse("""
            {"lord":{"lv":5,"name":"Wulf"},"user_info":{"score":{"D":1250,"W":50}},
             "maincity":{"building_list":{"1":{"build_id":"B1","build_lv":2},"41":{"build_id":"B7","build_lv":3}},"queue":{}}}
            """)!);
        UIMain.Show(false);
        Host.Run(0.2f);
        Main = UIMgr.instance.GetUI("UIMainUI")!.GetComponent<UIMain>()!;
    }

    private string Text(string widget) => Main.xLabel(widget)!.Text;

    private List<string> Cells() => [.. Main.xWidget<XList>("BuildQueueList")!.children.Select(cell => cell.GetWidget<Label>("name")!.Text)];
}
