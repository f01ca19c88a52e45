using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// A text. Without a size of its own it is as large as the text; with a width it breaks lines, with both it makes the
/// letters smaller where they don't fit (see <see cref="Overflow"/>). Its size is right as soon as the text is set.
/// Marks within the text are those of <see cref="Markup"/>.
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
    private Color _ground;
    private bool _textStale = true;
    private float _shownSize;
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

    /// <summary>Null for the usual font of the language.</summary>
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

    /// <summary>A text that must fit gets no smaller; what is still too much gives way to an ellipsis.</summary>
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

    /// <summary>Off to show all brackets as they stand.</summary>
    public bool HasMarkup
    {
        get => _hasMarkup;
        set => Change(ref _hasMarkup, value);
    }

    /// <summary>
    /// What the text stands on: colours that marks or code bring along become the theme's inks for that ground.
    /// </summary>
    public Color Ground
    {
        get => _ground;
        set => Change(ref _ground, value);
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

    /// <summary>Lines are broken only where the text says so.</summary>
    public bool SingleLine
    {
        get => _singleLine;
        set => Change(ref _singleLine, value);
    }

    /// <summary>Where lines are broken when the label resizes freely; 0 for no limit.</summary>
    public int MaxWidth
    {
        get => _maxWidth;
        set => Change(ref _maxWidth, value);
    }

    /// <summary>
    /// How high a text of a given width may get before its letters become smaller; 0 for no limit. A template's height
    /// sets it.
    /// </summary>
    public int MaxHeight
    {
        get => _maxHeight;
        set => Change(ref _maxHeight, value);
    }

    /// <summary>Gives all digits the same room, so that a number that counts doesn't make its text jump.</summary>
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

    /// <summary>Units between lines besides the font's own.</summary>
    public int LineSpacing
    {
        get => _lineSpacing;
        set => Change(ref _lineSpacing, value);
    }

    /// <summary>Finds the small pictures in the text; null for <see cref="DefaultEmoji"/>.</summary>
    [NotInTemplate]
    public IEmojiProvider? Emoji
    {
        get => _emoji;
        set => Change(ref _emoji, value);
    }

    /// <summary>Serves all labels that have no provider of their own.</summary>
    [NotInTemplate]
    public static IEmojiProvider? DefaultEmoji
    {
        get => GameHost.Current.Service<EmojiDefault>().Provider;
        set => GameHost.Current.Service<EmojiDefault>().Provider = value;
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

    /// <summary>Whether the text's end gave way to an ellipsis.</summary>
    public bool IsTruncated => TextSize.X > 0 && _layout.IsTruncated;

    public override Texture? MainTexture => GlyphAtlas.Current.Texture;

    internal override bool IsText => true;

    /// <summary>
    /// Within a column a text breaks its lines, but stays no wider than it is, so that the column can align it.
    /// </summary>
    internal override void OfferWidth(int? width)
    {
        AssignedWidth = null;
        if (_offeredWidth == width)
            return;
        _offeredWidth = width;
        _textStale = true;
        InvalidateLayout();
    }

    private static Theme Theme => AssetStore.Current.Templates.Theme;

    private Inks? Inks => _ground.A > 0 ? Theme.InksOn(_ground) : null;

    private Color OwnInk => Inks is { } inks && !Theme.IsAccent(Color) ? inks.For(Color) : Color;

    private float LimitWidth =>
        _offeredWidth is { } offered ? (_maxWidth > 0 ? Math.Min(_maxWidth, offered) : offered) : _maxWidth;

    /// <summary>Ties on all sides leave no room to resize, nor do those at both ends of a single line.</summary>
    private bool Shrinks => _overflow switch
    {
        LabelOverflow.ShrinkContent => true,
        LabelOverflow.ResizeHeight => IsHeightLimited,
        LabelOverflow.ResizeFreely => IsWidthConstrained && IsHeightLimited,
        _ => false,
    };

    private bool IsHeightLimited => IsHeightConstrained || _singleLine || _maxHeight > 0;

    /// <summary>A line that lacks little of its room is let in.</summary>
    private float MaxTextHeight => _maxHeight == 0 ? float.MaxValue
        : Math.Max(_maxHeight, Math.Max(1, MathF.Floor(_maxHeight / _layout.LineHeight + 0.25f)) * _layout.LineHeight);

    private bool IsFree => _overflow == LabelOverflow.ResizeFreely && !IsWidthConstrained;

    /// <summary>The target of the link at a point of the world, or null.</summary>
    public string? LinkAt(Vector3 worldPoint)
    {
        var local = Transform.InverseTransformPoint(worldPoint);
        var i = GlyphAt(new Vector2(local.X, local.Y));
        return i >= 0 && _layout.Glyphs[i].Link is var link and > 0 ? _layout.Links[link - 1] : null;
    }

    /// <summary>The width that another text would have in this label, on one line.</summary>
    public float Measure(string text)
    {
        _textStale = true;
        _layout.Arrange(text, Format(0, _fontSize));
        return _layout.Width;
    }

    /// <summary>Lays the text out anew.</summary>
    public void MarkTextChanged()
    {
        _textStale = true;
        InvalidateLayout();
        InvalidateMesh();
    }

    /// <summary>A template that gives sizes wants the text to fit them.</summary>
    private protected override void OnSizeGiven(bool width)
    {
        if (IsReady)
            return;
        if (!width)
            _maxHeight = RawHeight;
        if (width)
            _overflow = _overflow == LabelOverflow.ShrinkContent ? _overflow : LabelOverflow.ResizeHeight;
        else if (_overflow == LabelOverflow.ResizeHeight)
            _overflow = LabelOverflow.ShrinkContent;
    }

    private protected override void OnResized()
    {
        base.OnResized();
        _textStale = true;
    }

    private protected override (int Width, int Height) FitContent(int width, int height)
    {
        if (_overflow is LabelOverflow.ShrinkContent or LabelOverflow.ClampContent)
            return (width, height);
        ArrangeText(IsFree ? LimitWidth : width, _fontSize);
        _textStale = true;
        if (IsFree)
            return ((int)MathF.Ceiling(_layout.Width), IsHeightConstrained
                ? height : (int)MathF.Ceiling(_layout.Height));
        return (width, IsHeightConstrained ? height : (int)MathF.Ceiling(Math.Min(_layout.Height, MaxTextHeight)));
    }

    private void ArrangeText()
    {
        if (!_textStale)
            return;
        _textStale = false;
        var (width, height) = (Width, Height);
        _shownSize = _fontSize;
        ArrangeText(IsFree ? LimitWidth : width, _fontSize);
        if (!Shrinks || Fits())
            return;
        // Halving the range finds the largest size that fits.
        var (low, high) = ((float)Math.Min(_minFontSize, _fontSize), (float)_fontSize);
        while (high - low > 0.5f)
        {
            _shownSize = (low + high) / 2;
            ArrangeText(width, _shownSize);
            if (Fits())
                low = _shownSize;
            else
                high = _shownSize;
        }
        _shownSize = low;
        ArrangeText(width, low);
        if (Fits())
            return;
        var room = Math.Max(1, (int)((height + 0.5f) / _layout.LineHeight));
        var maxLines = _singleLine ? Math.Min(room, _layout.Lines.Length) : room;
        _layout.Arrange(_text, Format(width, low) with { MaxWidth = width, MaxLines = maxLines });

        bool Fits() => _layout.Height <= height + 0.5f && _layout.Width <= width + 0.5f && !_layout.HasCutWords;
    }

    private void ArrangeText(float maxWidth, float size) => _layout.Arrange(_text, Format(maxWidth, size));

    private TextFormat Format(float maxWidth, float size) => new()
    {
        Font = _font,
        Bold = _bold,
        Size = size,
        MaxWidth = _singleLine ? 0 : maxWidth,
        Markup = _hasMarkup,
        Inks = Inks,
        TabularDigits = _tabularDigits,
        LetterSpacing = _letterSpacing,
        LineSpacing = _lineSpacing,
        Emoji = _emoji ?? DefaultEmoji,
    };

    private void Change<T>(ref T field, T value)
    {
        if (Replace(ref field, value))
            MarkTextChanged();
    }

    private sealed class EmojiDefault
    {
        public IEmojiProvider? Provider;
    }
}
