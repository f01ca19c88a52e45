namespace Movra.Game;

// Methods that add a single widget. Most create it from a template whose name they look up in the style. They add
// nothing if the style has no template for the widget.
public partial class XLayout
{
    public XLayout AddText(string text) => AddText(text, out _);

    public XLayout AddText(string text, out Label? label) => AddText(text, "lbl_style", out label);

    /// <param name="label_style">The key of the label's template in the style.</param>
    public XLayout AddText(string text, string label_style, out Label? label)
    {
        label = CreateFromStyle<Label>(label_style);
        if (label == null)
            return this;
        label.Text = __AddBBCode(text);
        __AddWidget(label);
        return this;
    }

    public XLayout AddTextKey(string key) => AddText(Localization.Get(key));

    public XLayout AddTextKey(string key, out Label? label) => AddText(Localization.Get(key), out label);

    /// <param name="widget_style">The key of the widget's template in the style.</param>
    public XLayout AddWidget(string widget_style, out Widget? widget)
    {
        widget = CreateFromStyle<Widget>(widget_style);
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

    /// <summary>Adds a picture. Its image is a separate file instead of a sprite in an atlas.</summary>
    public XLayout Add2DSprite(string sprite_style, out Picture? picture)
    {
        AddWidget(sprite_style, out var widget);
        picture = widget as Picture;
        return this;
    }

    public XLayout AddButton(string textKey, out Button? button)
    {
        AddWidget("btn_style", out var widget);
        button = FindButton(widget);
        button.SetTextKey(textKey);
        return this;
    }

    public XLayout AddButton(string textKey, Action callback)
    {
        AddButton(textKey, out var button);
        button.SetListener(callback);
        return this;
    }

    /// <param name="template">The name of the template itself, not a key in the style.</param>
    public XLayout AddStyleButton(string template, out Button? button)
    {
        button = FindButton(AddWidgetOf(XStyleMgr.instance.AddWidget(Object, template)));
        return this;
    }

    public XLayout AddAtlasSprite(string name) => AddAtlasSprite(name, out _);

    /// <summary>Adds a sprite at its original size.</summary>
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

    /// <summary>
    /// Like <see cref="AddViewboxList"/>, but for a template with an <see cref="XGetViewBoxList"/>.
    /// </summary>
    public XLayout AddGetViewboxList(string widget_style, out XGetViewBoxList? list)
    {
        AddWidget(widget_style, out var widget);
        list = widget?.Object.GetComponentInChildren<XGetViewBoxList>();
        return this;
    }

    private static Button? FindButton(Widget? widget) => widget?.Object.GetComponentInChildren<Button>();

    private T? CreateFromStyle<T>(string styleKey) where T : Widget =>
        XStyleMgr.instance.AddWidget<T>(Object, css.GetString(styleKey));

    private Widget? AddWidgetOf(SceneObject? obj)
    {
        var widget = obj?.GetComponent<Widget>();
        if (widget != null)
            __AddWidget(widget);
        return widget;
    }
}
