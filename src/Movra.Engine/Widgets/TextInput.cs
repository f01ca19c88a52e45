using System.Globalization;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// A field for typing text. A label inside it shows the text, or <see cref="Hint"/> while the text is empty. A click
/// places the caret, and keys work as in other desktop programs.
/// </summary>
[TemplateKind("input", typeof(Sprite), typeof(TouchArea))]
public sealed partial class TextInput : Component, IPressReceiver, IDragReceiver, IDoubleClickReceiver
{
    private string _text = "";
    private string _assignedText = "";
    private Label? _label;
    private bool _ready;

    /// <summary>The text in the field.</summary>
    public string Text
    {
        get => _text;
        set
        {
            SetText(value ?? "", (value ?? "").Length);
            _assignedText = _text;
        }
    }

    /// <summary>Whether the player has changed the text that was set by code.</summary>
    public bool IsEdited => _text != _assignedText;

    /// <summary>The text that is shown while the field is empty.</summary>
    public string Hint { get; set; } = "";

    /// <summary>The maximum length in UTF-16 units; 0 for no limit.</summary>
    public int Limit { get; set; }

    public InputKind Kind { get; set; }

    /// <summary>The maximum number of lines. If it is 1, Enter submits the text.</summary>
    public int Lines { get; set; } = 1;

    /// <summary>
    /// The label that shows the text. If none is set, the first label in the field is used, or created if there is
    /// none.
    /// </summary>
    public Label? Label
    {
        get => _label != null ? _label : _label = FindLabel();
        set => _label = value;
    }

    public Color HintColor { get; set; } = new(0.5f, 0.5f, 0.5f, 0.9f);

    public Color SelectionColor { get; set; } = new(0.35f, 0.6f, 0.95f, 0.5f);

    /// <summary>
    /// The name of the <see cref="CallableAttribute">callable</see> method that is called with each new text. It can
    /// belong to this object or to a parent object.
    /// </summary>
    public string Call { get; set; } = "";

    /// <summary>
    /// Called with the text after each change, also by code. Copies of the object have no handlers.
    /// </summary>
    public List<Action<string>> Handlers { get; } = [];

    /// <summary>Called with the text when the player submits it with Enter.</summary>
    [NotInTemplate]
    public Action<string>? Submitted { get; set; }

    public bool IsFocused { get; private set; }

    /// <summary>The position of the caret, in UTF-16 units.</summary>
    [NotInTemplate]
    public int Caret { get; private set; }

    /// <summary>The selected part of the text.</summary>
    public Range Selection => Math.Min(Caret, _anchor)..Math.Max(Caret, _anchor);

    public void Focus() => PointerEvents.Current.Focused = Object;

    public void Clear() => Text = "";

    internal void OnFocus(bool focused)
    {
        IsFocused = focused;
        // Places the caret before the text is shown again: a long text scrolls to its caret, and the click would then
        // hit another letter.
        if (focused && PointerEvents.Current.Pointer is { IsPressed: true } touch && touch.Pressed == Object)
            Caret = IndexUnderPointer();
        _anchor = Caret;
        _blinkStart = Time.RealNow;
        UpdateField();
    }

    protected internal override void OnCreated()
    {
        _ready = true;
        _anchor = Caret = _text.Length;
        UpdateField();
    }

    protected internal override void OnDisabled()
    {
        if (IsFocused)
            PointerEvents.Current.Focused = null;
    }

    protected internal override void OnLateFrame()
    {
        if (IsFocused)
            UpdateCaret();
    }

    private void SetText(string text, int caret)
    {
        text = Filter(text);
        Caret = _anchor = Math.Min(caret, text.Length);
        if (text == _text)
        {
            if (_ready)
                UpdateField();
            return;
        }
        _text = text;
        if (!_ready)
            return;
        UpdateField();
        for (var i = 0; i < Handlers.Count; i++)
            Handlers[i](text);
        if (Call.Length > 0)
            WidgetTree.CallUpwards(Object, Call, text);
    }

    /// <summary>
    /// Returns the text without characters that the field doesn't allow, cut to the maximum length between whole
    /// letters.
    /// </summary>
    private string Filter(string text)
    {
        if (text.AsSpan().ContainsAnyInRange('\0', '\x1f') || Kind == InputKind.Number)
            text = string.Concat(
                text.Where(c =>
                    Kind == InputKind.Number ? char.IsAsciiDigit(c) : c >= ' ' || (c == '\n' && Lines > 1)));
        if (Limit <= 0 || text.Length <= Limit)
            return text;
        var end = 0;
        while (end < text.Length && end + StringInfo.GetNextTextElementLength(text, end) is var next && next <= Limit)
            end = next;
        return text[..end];
    }

    private Label FindLabel()
    {
        if (Object.GetComponentInChildren<Label>() is { } known)
            return known;
        var label = WidgetTree.AddWidget<Label>(Object, "text");
        label.Left = label.Right = 12;
        label.Top = label.Bottom = 4;
        return label;
    }
}
