using System.Globalization;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// A text that the player types. It is shown by a label below its object, "hint" while it is empty. A click puts the
/// caret there; keys work as everywhere on a desktop.
/// </summary>
[TemplateKind("input", typeof(Sprite), typeof(TouchArea))]
public sealed partial class TextInput : Component, IPressReceiver, IDragReceiver, IDoubleClickReceiver
{
    private string _text = "";
    private string _given = "";
    private Label? _label;
    private bool _ready;

    /// <summary>What has been typed.</summary>
    public string Text
    {
        get => _text;
        set
        {
            Replace(value ?? "", (value ?? "").Length);
            _given = _text;
        }
    }

    /// <summary>The player has changed the text that code had put there.</summary>
    public bool IsEdited => _text != _given;

    /// <summary>Shown while nothing has been typed.</summary>
    public string Hint { get; set; } = "";

    /// <summary>The most UTF-16 units; 0 for any number.</summary>
    public int Limit { get; set; }

    public InputKind Kind { get; set; }

    /// <summary>The most lines; with one, Enter submits the text.</summary>
    public int Lines { get; set; } = 1;

    /// <summary>
    /// The label that shows the text; null for the first one below the object, which is made if there is none.
    /// </summary>
    public Label? Label
    {
        get => _label != null ? _label : _label = FindLabel();
        set => _label = value;
    }

    public Color HintColor { get; set; } = new(0.5f, 0.5f, 0.5f, 0.9f);

    public Color SelectionColor { get; set; } = new(0.35f, 0.6f, 0.95f, 0.5f);

    /// <summary>A callable method that hears each new text, on the nearest object above that has it.</summary>
    public string Call { get; set; } = "";

    /// <summary>Run after each change, also one made by code. Copies start without any.</summary>
    public List<Action<string>> Handlers { get; } = [];

    /// <summary>Runs when the player presses Enter.</summary>
    [NotInTemplate]
    public Action<string>? Submitted { get; set; }

    public bool IsFocused { get; private set; }

    /// <summary>The caret's place, in UTF-16 units.</summary>
    [NotInTemplate]
    public int Caret { get; private set; }

    /// <summary>The part of the text that is selected.</summary>
    public Range Selection => Math.Min(Caret, _anchor)..Math.Max(Caret, _anchor);

    public void Focus() => PointerEvents.Current.Focused = Object;

    public void Clear() => Text = "";

    internal void OnFocus(bool focused)
    {
        IsFocused = focused;
        // A text that moves with its caret stays where it is clicked.
        if (focused && PointerEvents.Current.Touch is { IsPressed: true } touch && touch.Pressed == Object)
            Caret = IndexUnderPointer();
        _anchor = Caret;
        _blinkFrom = Time.RealNow;
        Show();
    }

    protected internal override void OnCreated()
    {
        _ready = true;
        _anchor = Caret = _text.Length;
        Show();
    }

    protected internal override void OnDisabled()
    {
        if (IsFocused)
            PointerEvents.Current.Focused = null;
    }

    protected internal override void OnLateFrame()
    {
        if (IsFocused)
            ShowMarks();
    }

    private void Replace(string text, int caret)
    {
        text = Accept(text);
        Caret = _anchor = Math.Min(caret, text.Length);
        if (text == _text)
        {
            if (_ready)
                Show();
            return;
        }
        _text = text;
        if (!_ready)
            return;
        Show();
        for (var i = 0; i < Handlers.Count; i++)
            Handlers[i](text);
        if (Call.Length > 0)
            WidgetTree.CallUpwards(Object, Call, text);
    }

    /// <summary>The text without what the input doesn't take, cut to its limit between whole letters.</summary>
    private string Accept(string text)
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
