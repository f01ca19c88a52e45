using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class LayoutTests : WidgetTest
{
    [Fact]
    public void Edges_follow_the_parent_and_other_objects_at_once()
    {
        var window = Add<Widget>("window");
        (window.Left, window.Right, window.Top, window.Bottom) = (20, 20, 100, 200);
        var group = new SceneObject("group", window.Object);
        group.Transform.LocalPosition = new(7, 7, 0);
        var icon = Add<Widget>(group, "icon");
        (icon.Width, icon.Height, icon.Left, icon.Top) = (50, 40, 10, 12);
        var caption = Add<Widget>(window.Object, "caption");
        (caption.Width, caption.Height, caption.LeftTo, caption.LeftAt, caption.Left, caption.Middle) = (80, 30, icon.Object, 1, 8, 5);

        Assert.Equal(new Rect(20, 200, 600, 724), PlaceOf(window));
        Assert.Equal(new Rect(30, 872, 50, 40), PlaceOf(icon));
        Assert.Equal(new Rect(88, 552, 80, 30), PlaceOf(caption));

        Host.Application.SetScreenSize(1280, 1024);
        window.Top = -30;
        Host.Frame(0.02f);

        Assert.Equal(1240, window.Width);
        Assert.Equal(854, window.Height);
        Assert.Equal(88, PlaceOf(caption).X);
    }

    [Fact]
    public void A_rows_ground_takes_no_room_and_follows_its_content()
    {
        var row = Add<Row>("pill");
        var ground = Add<Widget>(row.Object, "ground");
        (ground.Left, ground.Right, ground.Top, ground.Bottom) = (-2, 0, 0, 0);
        var icon = Add<Widget>(row.Object, "icon");
        (icon.Width, icon.Height) = (30, 28);
        Host.Frame(0.02f);
        Assert.Equal((30, 28, 32), (row.Width, row.Height, ground.Width));
        icon.Width = 50;
        Host.Frame(0.02f);
        Assert.Equal((50, 52), (row.Width, ground.Width));
    }
}
