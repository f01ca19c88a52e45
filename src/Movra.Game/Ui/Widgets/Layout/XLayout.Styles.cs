namespace Movra.Game;

// The style of a layout. Values set by code take precedence, then the layout's own style, then those of the layouts
// that contain it, and last the style "default".
public partial class XLayout
{
    private const float NoLimit = int.MaxValue;

    private JsonTree? m_css;
    private Pivot? m_align;
    private bool? m_autoAdjustSize;
    private bool? m_adjustWidget;
    private Vector2? m_minSize;
    private Color? m_textColor;

    [NotInTemplate]
    public JsonTree css
    {
        get
        {
            for (var layout = this; layout is not null; layout = layout.parentLayout)
                if (layout.m_css is { } style)
                    return style;
            return XStyleMgr.instance.GetCSS("default") ?? JsonTree.Empty;
        }
    }

    /// <summary>The alignment of the content in the layout, and of each widget in its cell.</summary>
    [NotInTemplate]
    public Pivot align
    {
        get => m_align ?? Enum.Parse<Pivot>(css.GetString("align", "left"), ignoreCase: true);
        set => m_align = value;
    }

    /// <summary>
    /// Whether the layout adapts its size to its content. The layout and its widgets are then limited to <see
    /// cref="max_size"/>.
    /// </summary>
    [NotInTemplate]
    public bool auto_adjust_size
    {
        get => m_autoAdjustSize ?? css.GetBool("auto_adjust_size", true);
        set => m_autoAdjustSize = value;
    }

    /// <summary>Whether smaller widgets are enlarged to <see cref="min_size"/>.</summary>
    [NotInTemplate]
    public bool adjust_widget
    {
        get => m_adjustWidget ?? css.GetBool("adjust_widget");
        set => m_adjustWidget = value;
    }

    public int font_size => css.GetInt("font_size");

    public Vector2 max_size => new(css.GetFloat("max_width", NoLimit), css.GetFloat("max_height", NoLimit));

    public Vector2 min_size => m_minSize ?? new Vector2(css.GetFloat("min_width"), css.GetFloat("min_height"));

    public string overflow => css.GetString("overflow", nameof(LabelOverflow.ShrinkContent));

    public int padding => css.GetInt("padding");

    public int margin => css.GetInt("margin");

    public string lbl_style => css.GetString("lbl_style");

    public string btn_style => css.GetString("btn_style");

    /// <summary>
    /// Sets the style of this layout and of the layouts in it. Missing values come from the style of the layout that
    /// contains this one. An unknown name removes the layout's own style.
    /// </summary>
    public XLayout SetCSSTag(string tag)
    {
        m_css = null;
        if (XStyleMgr.instance.GetCSS(tag) is not { } row)
            return this;
        // Copies the row, because other layouts can use the same row with other fallback values.
        var style = new JsonTree { prototype = css };
        foreach (var (key, value) in row)
            style[key] = value;
        m_css = style;
        return this;
    }

    public XLayout SetAlign(Pivot align)
    {
        m_align = align;
        return this;
    }

    /// <summary>Sets the colour of texts that are added until <see cref="EndColor"/>.</summary>
    /// <param name="name">A colour as <see cref="XColorTable.NameToColor"/> accepts it.</param>
    public XLayout BeginColor(string name)
    {
        m_textColor = XColorTable.NameToColor(name);
        return this;
    }

    public XLayout EndColor()
    {
        m_textColor = null;
        return this;
    }

    private string __AddBBCode(string text)
    {
        if (m_textColor is null && css.GetString("text_color") is { Length: > 0 } name)
            m_textColor = XColorTable.NameToColor(name);
        return m_textColor is { } color ? $"{XColorTable.ColorToBBCode(color)}{text}[-]" : text;
    }

    private void ResetStyle()
    {
        m_css = null;
        m_align = null;
        m_autoAdjustSize = m_adjustWidget = null;
        m_minSize = null;
        m_textColor = null;
    }
}
