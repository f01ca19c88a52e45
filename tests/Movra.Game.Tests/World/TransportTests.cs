/*
 * Fills a transport with a capacity of 50,000 and checks what the screen shows and what it hands
 * back. The player owns 900,000 each of R and W, so the capacity sets the limit and not the stock.
 * R is filled first and leaves no room for W.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.World;

public sealed class TransportTests() : PlayerTest("""
    {"user_info":{"score":{"R":900000,"W":900000}},
     "maincity":{"building_list":{"1":{"build_lv":15},"21":{"build_id":"B19","build_lv":10,"build_idu":"21"}}}}
    """)
{
    [Fact]
    public void A_slider_stops_at_the_carts_capacity_and_a_message_shows_the_limit()
    {
        var sent = JsonTree.Empty;
        UITransportResources.Show(JsonTree.Create("k", 1, "x", 1, "y", 1, "distance", 20), load => sent = load);
        var screen = Screen("TransportResourcesUI");
        var message = $"{Localization.Get("msg_code_109")} {Localization.Format("transport_full", "50,000")}";
        foreach (var resource in (string[])["R", "W"])
        {
            Click(screen, $"list/{resource}/howmany/NumSelectBar/widget/slider");
            WaitForMessage(message);
            Assert.Equal("50,000/50,000", screen.xLabel("ResChange").Text);
            // The text is the same for both resources, so the message for R must be gone before a
            // wait can prove that W shows its own.
            WaitFor(static () => !UIAutoHiddenMessage.IsShowingMessage);
        }
        Assert.Equal(0, screen.xSubObject("list/W").NeedInChildren<Slider>().Value);
        Assert.All((string[])["R", "W"],
            resource => Assert.False(screen.xButton($"list/{resource}/howmany/NumSelectBar/Add").Enabled));
        Click(screen, "TransportBtn");
        var load = sent.GetSubJsonTreeList("resources").ToDictionary(resource => resource.GetString("k"),
            resource => resource.GetInt("v"));
        // The load lists W too, with 0, so both keys can be looked up. The amount for R is above
        // the 50,000 that the label counts.
        Assert.True(load["R"] > 50000);
        Assert.Equal(0, load["W"]);
    }
}
