using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Something to click. It shows its state on the sprite of its object, or on <see cref="Target"/>, and moves down a
/// little while it is pressed. Disabling the component disables the button: its object hears no presses or clicks then.
/// </summary>
[TemplateKind("button", typeof(Sprite), typeof(TouchArea))]
public partial class Button : Component, IClickReceiver, IPressReceiver, IHoverReceiver
{
    private string _image = "";
    private Sprite? _target;
    private bool _isHovered;
    private bool _isPressed;

    /// <summary>The sprite of the normal state, and of all states that name none.</summary>
    [NamesContent(ContentKind.Sprite)]
    public string Image
    {
        get => _image;
        set
        {
            _image = value ?? "";
            if (Target is { } sprite && ImageOf(State).Length == 0)
                sprite.Image = _image;
        }
    }

    [NamesContent(ContentKind.Sprite)]
    public string HoverImage { get; set; } = "";

    [NamesContent(ContentKind.Sprite)]
    public string PressedImage { get; set; } = "";

    [NamesContent(ContentKind.Sprite)]
    public string DisabledImage { get; set; } = "";

    /// <summary>Where the button moves to while it is pressed, in units.</summary>
    public Vector2 Sink { get; set; } = new(0, -4);

    /// <summary>The sprite that shows the state; null for that of the same object.</summary>
    public Sprite? Target
    {
        get => _target != null ? _target : Object?.GetComponent<Sprite>();
        set => _target = value;
    }

    /// <summary>An object that belongs to the button, like the page of a tab.</summary>
    public SceneObject? Page { get; set; }

    /// <summary>Off for a button that keeps the look that code gives it, like a chosen tab.</summary>
    public bool RevertsByItself { get; set; } = true;

    /// <summary>
    /// A click costs something. The second press of a double click is passed over then, wherever the first one went: it
    /// isn't meant for what the button has become since, or for one that has only just come to lie there.
    /// </summary>
    public bool Pays { get; set; }

    /// <summary>The click's sound; empty for none.</summary>
    [NamesContent(ContentKind.Sound)]
    public string Sound { get; set; } = "";

    /// <summary>A callable method that a click calls on the nearest object above that has it.</summary>
    public string Call { get; set; } = "";

    /// <summary>
    /// What a click does besides the handler of the object's <see cref="EventListener"/>. Copies start without any.
    /// </summary>
    public List<Action> Handlers { get; } = [];

    public ButtonState State { get; private set; }

    /// <summary>Gives the button a look, at once.</summary>
    public void SetState(ButtonState state)
    {
        State = state;
        if (Target is not { } sprite
            || (HoverImage.Length == 0 && PressedImage.Length == 0 && DisabledImage.Length == 0))
            return;
        var image = ImageOf(state);
        sprite.Image = image.Length > 0 ? image : _image;
    }

    protected internal override void OnCreated()
    {
        if (Target is not { } sprite)
            return;
        if (_image.Length == 0)
            _image = sprite.Image;
        else
            sprite.Image = _image;
    }

    protected internal override void OnEnabled()
    {
        if (State == ButtonState.Disabled || RevertsByItself)
            SetState(ButtonState.Normal);
    }

    protected internal override void OnDisabled()
    {
        _isPressed = _isHovered = false;
        ShowPress();
        if (!Enabled)
            SetState(ButtonState.Disabled);
    }

    void IClickReceiver.OnClick()
    {
        if (Sound.Length > 0)
            SoundPlayer?.Invoke(Sound);
        var former = Current;
        Current = this;
        try
        {
            for (var i = 0; i < Handlers.Count; i++)
                Handlers[i]();
            if (Call.Length > 0)
                WidgetTree.CallUpwards(Object, Call);
        }
        finally
        {
            Current = former;
        }
    }

    void IPressReceiver.OnPress(bool pressed)
    {
        _isPressed = pressed;
        ShowPress();
    }

    void IHoverReceiver.OnHover(bool over)
    {
        _isHovered = over;
        ShowPress();
    }

    /// <summary>The press turned out to be a drag of what lies below.</summary>
    internal void LetGo()
    {
        _isPressed = false;
        ShowPress();
    }

    private void ShowPress()
    {
        if (Object.GetComponent<Widget>() is { } widget)
            widget.Nudge = _isPressed ? Sink : Vector2.Zero;
        if (RevertsByItself && State != ButtonState.Disabled)
            SetState(_isPressed ? ButtonState.Pressed : _isHovered ? ButtonState.Hover : ButtonState.Normal);
    }

    private string ImageOf(ButtonState state) => state switch
    {
        ButtonState.Hover => HoverImage,
        ButtonState.Pressed => PressedImage,
        ButtonState.Disabled => DisabledImage,
        _ => "",
    };
}
