using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Shows a text. Without a size of its own, the label is as large as the text. With a width it breaks lines; with a
/// width and a height it also shrinks letters that don't fit (see <see cref="Overflow"/>). Its size is correct as soon
/// as the text has been set. The text can contain the tags described at <see cref="Markup"/>.
/// </summary>
[TemplateKind("label")]
public partial class Label : Widget
{
    private readonly TextLayout _layout = new();
    private string _text = "";
    private Font? _font;
    private int _fontSize = 20;
    private int _minFontSize = 15;
    private bool _bold;
    private bool _hasMarkup = true;
    private LabelOverflow _overflow = LabelOverflow.ResizeFreely;
    private TextAlign _align;
    private int _maxWidth;
    private int _maxHeight;
    private bool _singleLine;
    private bool _tabularDigits;
    private int _letterSpacing;
    private int _lineSpacing;
    private IEmojiProvider? _emoji;
    private Color _background;
    private bool _isTextOutdated = true;
    private float _fittedFontSize;
    private int? _offeredWidth;

    public Label() => Pivot = Pivot.Left;

    public string Text
    {
        get => _text;
        set
        {
            if (_text == (value ?? ""))
                return;
            _text = value ?? "";
            MarkTextChanged();
        }
    }

    /// <summary>The text's font; null for the default font of the language.</summary>
    public Font? Font
    {
        get => _font;
        set => Change(ref _font, value);
    }

    public int FontSize
    {
        get => _fontSize;
        set => Change(ref _fontSize, Math.Max(1, value));
    }

    /// <summary>
    /// The smallest font size to which a text is shrunk. A text that is still too long ends with an ellipsis.
    /// </summary>
    public int MinFontSize
    {
        get => _minFontSize;
        set => Change(ref _minFontSize, Math.Max(1, value));
    }

    public bool Bold
    {
        get => _bold;
        set => Change(ref _bold, value);
    }

    /// <summary>Whether the text contains markup. If false, tags are shown as plain text.</summary>
    public bool HasMarkup
    {
        get => _hasMarkup;
        set => Change(ref _hasMarkup, value);
    }

    /// <summary>
    /// The colour of the background behind the text. If it is set, the colours in the text are replaced with those that
    /// the theme has for this background.
    /// </summary>
    public Color Ground
    {
        get => _background;
        set => Change(ref _background, value);
    }

    public LabelOverflow Overflow
    {
        get => _overflow;
        set => Change(ref _overflow, value);
    }

    public TextAlign Align
    {
        get => _align;
        set => Change(ref _align, value);
    }

    /// <summary>Whether lines are broken only at the text's own line breaks.</summary>
    public bool SingleLine
    {
        get => _singleLine;
        set => Change(ref _singleLine, value);
    }

    /// <summary>The width at which a label that resizes freely breaks its lines; 0 for no limit.</summary>
    public int MaxWidth
    {
        get => _maxWidth;
        set => Change(ref _maxWidth, value);
    }

    /// <summary>
    /// The maximum height of a text before its letters shrink; 0 for no limit. Setting the height in a template also
    /// sets this.
    /// </summary>
    public int MaxHeight
    {
        get => _maxHeight;
        set => Change(ref _maxHeight, value);
    }

    /// <summary>
    /// Whether all digits are equally wide, so that the text doesn't move while a number in it counts up or down.
    /// </summary>
    public bool TabularDigits
    {
        get => _tabularDigits;
        set => Change(ref _tabularDigits, value);
    }

    public int LetterSpacing
    {
        get => _letterSpacing;
        set => Change(ref _letterSpacing, value);
    }

    /// <summary>Additional units between lines.</summary>
    public int LineSpacing
    {
        get => _lineSpacing;
        set => Change(ref _lineSpacing, value);
    }

    /// <summary>Finds the emoji in the text; null for <see cref="DefaultEmoji"/>.</summary>
    [NotInTemplate]
    public IEmojiProvider? Emoji
    {
        get => _emoji;
        set => Change(ref _emoji, value);
    }

    /// <summary>Finds the emoji for all labels that have no provider of their own.</summary>
    [NotInTemplate]
    public static IEmojiProvider? DefaultEmoji
    {
        get => GameHost.Current.GetService<EmojiDefault>().Provider;
        set => GameHost.Current.GetService<EmojiDefault>().Provider = value;
    }

    /// <summary>The size of the text itself, in units.</summary>
    public Vector2 TextSize
    {
        get
        {
            UpdateLayout();
            ArrangeText();
            return new Vector2(_layout.Width, _layout.Height);
        }
    }

    /// <summary>Whether the end of the text has been replaced with an ellipsis.</summary>
    public bool IsTruncated => TextSize.X > 0 && _layout.IsTruncated;

    public override Texture? MainTexture => GlyphAtlas.Current.Texture;

    internal override bool IsText => true;

    /// <summary>
    /// Makes the text break its lines at the width of the column that contains it. The label stays only as wide as its
    /// text, so that the column can align it.
    /// </summary>
    internal override void OfferWidth(int? width)
    {
        AssignedWidth = null;
        if (_offeredWidth == width)
            return;
        _offeredWidth = width;
        _isTextOutdated = true;
        InvalidateLayout();
    }

    private static Theme Theme => AssetStore.Current.Templates.Theme;

    private Inks? Inks => _background.A > 0 ? Theme.InksOn(_background) : null;

    private Color TextColor => Inks is { } inks && !Theme.IsAccent(Color) ? inks.NearestTo(Color) : Color;

    private float MaxTextWidth =>
        _offeredWidth is { } offered ? (_maxWidth > 0 ? Math.Min(_maxWidth, offered) : offered) : _maxWidth;

    /// <summary>Whether letters shrink to fit, because the label can't adapt its own size to the text.</summary>
    private bool Shrinks => _overflow switch
    {
        LabelOverflow.ShrinkContent => true,
        LabelOverflow.ResizeHeight => IsHeightLimited,
        LabelOverflow.ResizeFreely => IsWidthConstrained && IsHeightLimited,
        _ => false,
    };

    private bool IsHeightLimited => IsHeightConstrained || _singleLine || _maxHeight > 0;

    /// <summary>
    /// The height up to which the label grows. It includes a last line of which at least three quarters fit.
    /// </summary>
    private float MaxTextHeight => _maxHeight == 0 ? float.MaxValue
        : Math.Max(_maxHeight, Math.Max(1, MathF.Floor(_maxHeight / _layout.LineHeight + 0.25f)) * _layout.LineHeight);

    private bool ResizesFreely => _overflow == LabelOverflow.ResizeFreely && !IsWidthConstrained;

    /// <summary>Returns the target of the link at a point in the world, or null.</summary>
    public string? LinkAt(Vector3 worldPoint)
    {
        var local = Transform.InverseTransformPoint(worldPoint);
        var i = GlyphAt(new Vector2(local.X, local.Y));
        return i >= 0 && _layout.Glyphs[i].Link is var link and > 0 ? _layout.Links[link - 1] : null;
    }

    /// <summary>Returns the width that another text would have in this label, on a single line.</summary>
    public float Measure(string text)
    {
        _isTextOutdated = true;
        _layout.Arrange(text, CreateFormat(0, _fontSize));
        return _layout.Width;
    }

    /// <summary>Marks the layout of the text as outdated.</summary>
    public void MarkTextChanged()
    {
        _isTextOutdated = true;
        InvalidateLayout();
        InvalidateMesh();
    }

    /// <summary>Chooses the <see cref="Overflow"/> that suits a size set in a template.</summary>
    private protected override void OnSizeSet(bool isWidth)
    {
        if (IsReady)
            return;
        if (!isWidth)
            _maxHeight = RawHeight;
        if (isWidth)
            _overflow = _overflow == LabelOverflow.ShrinkContent ? _overflow : LabelOverflow.ResizeHeight;
        else if (_overflow == LabelOverflow.ResizeHeight)
            _overflow = LabelOverflow.ShrinkContent;
    }

    private protected override void OnResized()
    {
        base.OnResized();
        _isTextOutdated = true;
    }

    private protected override (int Width, int Height) FitContent(int width, int height)
    {
        if (_overflow is LabelOverflow.ShrinkContent or LabelOverflow.ClampContent)
            return (width, height);
        ArrangeText(ResizesFreely ? MaxTextWidth : width, _fontSize);
        _isTextOutdated = true;
        if (ResizesFreely)
            return ((int)MathF.Ceiling(_layout.Width), IsHeightConstrained
                ? height : (int)MathF.Ceiling(_layout.Height));
        return (width, IsHeightConstrained ? height : (int)MathF.Ceiling(Math.Min(_layout.Height, MaxTextHeight)));
    }

    private void ArrangeText()
    {
        if (!_isTextOutdated)
            return;
        // Reads the size before clearing the flag, because this may update the layout, which places the emoji. With the
        // flag cleared, the layout would place the emoji of the previous text.
        var (width, height) = (Width, Height);
        _isTextOutdated = false;
        _fittedFontSize = _fontSize;
        ArrangeText(ResizesFreely ? MaxTextWidth : width, _fontSize);
        if (!Shrinks || Fits())
            return;
        // Finds the largest font size that fits by binary search.
        var (low, high) = ((float)Math.Min(_minFontSize, _fontSize), (float)_fontSize);
        while (high - low > 0.5f)
        {
            _fittedFontSize = (low + high) / 2;
            ArrangeText(width, _fittedFontSize);
            if (Fits())
                low = _fittedFontSize;
            else
                high = _fittedFontSize;
        }
        _fittedFontSize = low;
        ArrangeText(width, low);
        if (Fits())
            return;
        var fittingLines = Math.Max(1, (int)((height + 0.5f) / _layout.LineHeight));
        var maxLines = _singleLine ? Math.Min(fittingLines, _layout.Lines.Length) : fittingLines;
        _layout.Arrange(_text, CreateFormat(width, low) with { MaxWidth = width, MaxLines = maxLines });

        bool Fits() => _layout.Height <= height + 0.5f && _layout.Width <= width + 0.5f && !_layout.HasCutWords;
    }

    private void ArrangeText(float maxWidth, float size) => _layout.Arrange(_text, CreateFormat(maxWidth, size));

    private TextFormat CreateFormat(float maxWidth, float size) => new()
    {
        Font = _font,
        Bold = _bold,
        Size = size,
        MaxWidth = _singleLine ? 0 : maxWidth,
        HasMarkup = _hasMarkup,
        Inks = Inks,
        TabularDigits = _tabularDigits,
        LetterSpacing = _letterSpacing,
        LineSpacing = _lineSpacing,
        Emoji = _emoji ?? DefaultEmoji,
    };

    private void Change<T>(ref T field, T value)
    {
        if (SetIfChanged(ref field, value))
            MarkTextChanged();
    }

    private sealed class EmojiDefault
    {
        public IEmojiProvider? Provider;
    }
}
