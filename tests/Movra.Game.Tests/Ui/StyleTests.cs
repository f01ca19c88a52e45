/*
 * Checks how the shared XStyleMgr finds atlases by sprite name and hands out widgets built from
 * templates. The tests put objects under GlobalManager.uiRoot and compare what the components show
 * with what the manager returns.
 */
using Movra.Engine.Assets;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class StyleTests : ScreenTest
{
    private static XStyleMgr Styles => XStyleMgr.instance;

    [Fact]
    public void Sprite_is_shown_as_a_texture_by_its_name()
    {
        var picture = new SceneObject("picture", GlobalManager.uiRoot).AddComponent<XSpriteTexture>();
        picture.SetTextureBySpriteName("btn_fanhui");
        Assert.Same(Styles.GetAtlas("btn_fanhui")!.Texture, picture.Texture);

        Assert.Null(Styles.GetAtlas(""));
        // Earlier messages must go first, because Assert.Single below accepts exactly one.
        Logged.Clear();
        picture.SetTextureBySpriteName("no_such_sprite");
        Assert.Equal("can not find atlas:no_such_sprite", Assert.Single(Logged).Text);
        Assert.NotNull(picture.Texture);
        picture.ClearTexture();
        Assert.Null(picture.Texture);
    }

    [Theory]
    [InlineData(200, 100, 100, 50)]
    [InlineData(50, 100, 50, 100)]
    [InlineData(100, 100, 100, 100)]
    public void Widget_takes_the_proportions_of_the_sprite(int width, int height, int expectedWidth, int expectedHeight)
    {
        // The padding counts as part of the sprite: 180 pixels plus 20 on the left make 200 by
        // 100, which becomes a widget of 100 by 50.
        var picture = new SceneObject("picture", GlobalManager.uiRoot).AddComponent<XSpriteTexture>();
        var atlas = new SpriteAtlas(new Texture(new Bitmap(256, 256)),
            [new AtlasSprite("s", 0, 0, width - 20, height, PaddingLeft: 20)]);
        picture.SetTextureBySpriteName(atlas, "s", adjust_size: true);

        Assert.Equal((expectedWidth, expectedHeight), (picture.Width, picture.Height));
    }

    [Fact]
    public void Pooled_widgets_are_reset_before_reuse()
    {
        Files.Add("cssRoot/flow.xml", "<template><label/></template>");
        var first = Styles.AddWidget(GlobalManager.uiRoot, "flow")!;
        first.Need<Widget>().Alpha = 0.2f;
        Styles.DestroyWidget(first);

        // The short name and the full path must lead to the same pool, and the alpha of 0.2 left
        // by the first user must be back at 1.
        var second = Styles.AddWidget<Label>(GlobalManager.uiRoot, "cssRoot/flow")!;
        Assert.Same(first, second.Object);
        Assert.Equal(1, second.Alpha);
        Assert.Null(Styles.AddWidget(null, "no_such_widget"));
    }
}
