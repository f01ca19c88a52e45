using Movra.Engine.Widgets;
using Movra.Game.Tests.Ui;

namespace Movra.Game.Tests.Items;

public sealed class ItemWidgetTests : WidgetTreeTest
{
    public ItemWidgetTests() =>
        CreatePlayer(
            JsonTree.Parse("""{"id":"1","user_info":{"score":{"D":1250}},"bagView":{"item_list":{"SPD1":2}}}""")!);

    [Fact]
    public void An_amount_updates_for_its_current_item_and_its_button_opens_the_purchase_dialog()
    {
        var widget = Make("""
            <row>
              <XItemValueAdd/>
              <sprite name="icon"/>
              <label name="value"/>
              <button name="add" image="plus" width="40" height="40"/>
            </row>
            """);
        var (amount, itemController) = (widget.Need<XItemValueAdd>(), GlobalManager.main_actor!.GetZubItemController());
        amount.setItemId("D");
        itemController.AddItemData("D", 50);
        Assert.Equal("1300", TextOf(widget, "value"));
        amount.setItemId("EN1");
        itemController.AddItemData("EN1", 3);
        itemController.AddItemData("D", 50);
        Assert.Equal("3", TextOf(widget, "value"));

        foreach (var canClick in (bool[])[false, true])
        {
            amount.canClick = canClick;
            Click(widget, "add");
            Assert.Equal(canClick, UIMgr.instance.IsUIActive("BuyItemsUI"));
        }
    }

    [Fact]
    public void An_unknown_item_leaves_the_previous_one_displayed()
    {
        var widget =
            Make("""<row><XItemNums/><sprite name="item_icon"><XItemIcon/></sprite><label name="num"/></row>""");
        widget.Need<XItemNums>().SetItem("SPD1", 1200);
        widget.Need<XItemNums>().SetItem("NONE", 3);
        Assert.Equal(("item_spd_time_1", "1,200"),
            (widget.GetWidget<Sprite>("item_icon").Image, TextOf(widget, "num")));
    }

    [Theory]
    [InlineData("SPD1", "", "item_name_SPD1")]
    [InlineData("SPD1", "Locked", "Locked")]
    [InlineData("NONE", "", null)]
    public void A_click_on_an_item_shows_its_tip_or_else_its_name(string id, string tip, string? shownText)
    {
        var widget = Make("""
            <row>
              <XItem/>
              <widget name="iconBg" width="80" height="80">
                <widget name="icon" width="80" height="80"><XTextureWithMaterial/></widget>
              </widget>
              <label name="labelNums"/>
            </row>
            """);
        var item = widget.Need<XItem>();
        item.data = JsonTree.Create("id", id, "num", 1200);
        item.setTip(tip);
        Assert.Equal(("1200", shownText is not null),
            (TextOf(widget, "labelNums"), widget.GetWidget<XSpriteTexture>("icon").Texture is not null));

        Click(widget, "iconBg/icon");
        Host.Run(0.1f);
        var text = UIMgr.instance.GetUI("TipUI")?.GetComponentsInChildren<Label>(includeInactive: false).First().Text;
        Assert.Equal(shownText is null ? null : Localization.Get(shownText), text?.Split('\n')[0]);
    }

    [Fact]
    public void A_check_mark_changes_on_clicks_and_events_of_its_own_item()
    {
        var widget = Make("""
            <widget width="104" height="104">
              <XItemSelectedState/>
              <item name="zub_viewbox_80"/>
              <sprite name="image_dui" image="tick"/>
            </widget>
            """);
        var (lastState, tick) = ("", widget.Need("image_dui"));
        widget.Need<XItemSelectedState>().SetItemId("SPD1", state => lastState = state.ToString(), false);
        PointerEvents.Current.ClickOn(widget.Need("zub_viewbox_80"));
        Assert.Equal(("""{"itemId":"SPD1","state":true,"count":2}""", true), (lastState, tick.ActiveSelf));
        foreach (var (item, isTicked) in ((string, bool)[])[("SPD2", true), ("SPD1", false)])
        {
            Game.eventService.FireEvent(CommonEventName.UpdateDecomposeData,
                JsonTree.Create("itemId", item, "state", false));
            Assert.Equal(isTicked, tick.ActiveSelf);
        }
    }

    [Fact]
    public void A_sale_shows_the_total_proceeds_and_at_most_five_prizes()
    {
        var widget = Make("""
            <widget width="600" height="300">
              <XItemPricePanel/>
              <widget name="CanGetPanel" width="600" height="300"><XLayout/></widget>
            </widget>
            """);
        var prizes = string.Join(',', Enumerable.Range(1, 7).Select(index => $"\"SPD{index}\",\"1\",\"10\""));
        widget.Need<XItemPricePanel>().SetPrice(JsonTree.Parse($$"""
            {"sale_get_money":100,"sale_get_item":["EN1","2"],"random_box_item_list":[{{prizes}}]}
            """)!, 3);
        var texts = widget.GetComponentsInChildren<Label>(includeInactive: false).Select(label => label.Text).ToList();
        Assert.Contains(" X 300", texts);
        Assert.Contains(" X 6", texts);
        Assert.Equal(1 + 5, widget.GetComponentsInChildren<XViewBox>(includeInactive: false).Count);
    }
}
