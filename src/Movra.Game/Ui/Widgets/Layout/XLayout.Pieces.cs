namespace Movra.Game;

// Single pieces. A style names their templates; without one nothing is added.
public partial class XLayout
{
    public XLayout AddText(string text) => AddText(text, out _);

    public XLayout AddText(string text, out Label? label) => AddText(text, "lbl_style", out label);

    /// <param name="labl_style">The style's key for the label's template.</param>
    public XLayout AddText(string text, string labl_style, out Label? label)
    {
        label = Make<Label>(labl_style);
        if (label == null)
            return this;
        label.Text = __AddBBCode(text);
        __AddWidget(label);
        return this;
    }

    public XLayout AddTextKey(string key) => AddText(Localization.Get(key));

    public XLayout AddTextKey(string key, out Label? label) => AddText(Localization.Get(key), out label);

    /// <param name="widget_style">The style's key for the template; so for all that have one.</param>
    public XLayout AddWidget(string widget_style, out Widget? widget)
    {
        widget = Make<Widget>(widget_style);
        if (widget != null)
            __AddWidget(widget);
        return this;
    }

    public XLayout AddSprite(string sprite_style) => AddSprite(sprite_style, out _);

    public XLayout AddSprite(string sprite_style, out Sprite? sprite)
    {
        AddWidget(sprite_style, out var widget);
        sprite = widget as Sprite;
        return this;
    }

    /// <summary>Adds a picture of its own file.</summary>
    public XLayout Add2DSprite(string sprite_style, out Picture? sprite)
    {
        AddWidget(sprite_style, out var widget);
        sprite = widget as Picture;
        return this;
    }

    /// <param name="text">A text's key.</param>
    public XLayout AddButton(string text, out Button? button)
    {
        AddWidget("btn_style", out var widget);
        button = ButtonOf(widget);
        button.SetTextKey(text);
        return this;
    }

    /// <param name="text">A text's key.</param>
    public XLayout AddButton(string text, Action callback)
    {
        AddButton(text, out var button);
        button.SetListener(callback);
        return this;
    }

    /// <param name="template">The template itself, whatever the style.</param>
    public XLayout AddStyleButton(string template, out Button? button)
    {
        button = ButtonOf(Adopt(XStyleMgr.instance.AddWidget(Object, template)));
        return this;
    }

    public XLayout AddAtlasSprite(string name) => AddAtlasSprite(name, out _);

    /// <summary>Adds a sprite in its own size.</summary>
    public XLayout AddAtlasSprite(string name, out Sprite sprite)
    {
        sprite = WidgetTree.AddWidget<Sprite>(Object);
        sprite.SetSpriteNameAndAdjust(name);
        __AddWidget(sprite);
        return this;
    }

    public XLayout AddViewboxList(string widget_style, out XViewboxList? list)
    {
        AddWidget(widget_style, out var widget);
        list = widget?.Object.GetComponentInChildren<XViewboxList>();
        return this;
    }

    public XLayout AddGetViewboxList(string widget_style, out XGetViewBoxList? list)
    {
        AddWidget(widget_style, out var widget);
        list = widget?.Object.GetComponentInChildren<XGetViewBoxList>();
        return this;
    }

    private static Button? ButtonOf(Widget? widget) => widget?.Object.GetComponentInChildren<Button>();

    private T? Make<T>(string styleKey) where T : Widget =>
        XStyleMgr.instance.AddWidget<T>(Object, css.GetString(styleKey));

    private Widget? Adopt(SceneObject? go)
    {
        var widget = go?.GetComponent<Widget>();
        if (widget != null)
            __AddWidget(widget);
        return widget;
    }
}
