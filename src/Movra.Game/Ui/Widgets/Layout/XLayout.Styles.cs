namespace Movra.Game;

// What code sets goes before the layout's own style, that before the styles around it, and these before "default".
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
                if (layout.m_css is { } own)
                    return own;
            return XStyleMgr.instance.GetCSS("default") ?? JsonTree.Empty;
        }
    }

    /// <summary>Where the pieces lie in the layout, and each of them in its cell.</summary>
    [NotInTemplate]
    public Pivot align
    {
        get => m_align ?? Enum.Parse<Pivot>(css.GetString("align", "left"), ignoreCase: true);
        set => m_align = value;
    }

    /// <summary>The layout is as large as its content, and no piece larger than allowed.</summary>
    [NotInTemplate]
    public bool auto_adjust_size
    {
        get => m_autoAdjustSize ?? css.GetBool("auto_adjust_size", true);
        set => m_autoAdjustSize = value;
    }

    /// <summary>Small pieces grow to the least size.</summary>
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
    /// Gives this layout, and those that will be in it, a style. What that lacks comes from the style around; so does
    /// all for a name that there isn't.
    /// </summary>
    public XLayout SetCSSTag(string tag)
    {
        m_css = null;
        if (XStyleMgr.instance.GetCSS(tag) is not { } row)
            return this;
        // A copy of its own, because others use the same row within other styles.
        var own = new JsonTree { prototype = css };
        foreach (var (key, value) in row)
            own[key] = value;
        m_css = own;
        return this;
    }

    public XLayout SetAlign(Pivot align)
    {
        m_align = align;
        return this;
    }

    /// <summary>Colours the texts that are added until <see cref="EndColor"/>.</summary>
    /// <param name="name">As <see cref="XColorTable.NameToColor"/> knows them.</param>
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
