using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class TipTests : WidgetTreeTest
{
    [Fact]
    public void A_touched_item_tells_about_itself_until_the_next_press()
    {
        Files.Add("config/item.json", """{"ring":{"id":"ring","iconName":"i-301","name":"The ring","describe":"Shines."}}""");
        var item = Make("""<item right="0" top="0"/>""");
        item.GetComponent<XZubViewBox>()!.SetItem("ring", 5);
        Click(item);
        Frame(3);
        var panel = UIMgr.instance.GetUI("TipUI")!.FindDeep("zubItem")!;
        Assert.True(panel.ActiveInHierarchy);
        Assert.Equal(["The ring", "Shines."], panel.GetComponentsInChildren<Label>(false).Select(label => label.Text).Where(text => text.Length > 0));
        // It lies beside the item, inside the window.
        var (own, other) = (panel.GetComponent<Widget>()!.WorldCorners, item.GetComponent<Widget>()!.WorldCorners);
        Assert.True(own[2].X <= other[0].X + 0.01f);

        Click(item.Parent!);
        Frame();
        Assert.NotEqual(true, UIMgr.instance.GetUI("TipUI")?.ActiveSelf);
    }
}
