using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// A clickable object. It shows its state by changing the image of <see cref="Target"/>, and moves down a little while
/// it is pressed. While the component is disabled, its object receives no presses or clicks.
/// </summary>
[TemplateKind("button", typeof(Sprite), typeof(TouchArea))]
public partial class Button : Component, IClickReceiver, IPressReceiver, IHoverReceiver
{
    private string _image = "";
    private Sprite? _target;
    private bool _isHovered;
    private bool _isPressed;

    /// <summary>The sprite of the normal state, also used for states without a sprite of their own.</summary>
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

    /// <summary>How far the button moves while it is pressed, in units.</summary>
    public Vector2 Sink { get; set; } = new(0, -4);

    /// <summary>The sprite widget that shows the state; by default, the one on the button's own object.</summary>
    public Sprite? Target
    {
        get => _target != null ? _target : Object?.GetComponent<Sprite>();
        set => _target = value;
    }

    /// <summary>The page that is shown while this button is the selected tab.</summary>
    public SceneObject? Page { get; set; }

    /// <summary>
    /// Whether the image changes when the pointer hovers over the button or presses it. If false, the state that code
    /// has set stays, for example for a selected tab.
    /// </summary>
    public bool ReactsToPointer { get; set; } = true;

    /// <summary>
    /// Whether a click costs the player something. The button then ignores a press that follows another one at the same
    /// position within half a second, because the player may not have seen yet what the button does.
    /// </summary>
    public bool Pays { get; set; }

    /// <summary>The name of the click's sound; empty for none.</summary>
    [NamesContent(ContentKind.Sound)]
    public string Sound { get; set; } = "";

    /// <summary>
    /// The name of the <see cref="CallableAttribute">callable</see> method that a click calls. It can belong to this
    /// object or to a parent object.
    /// </summary>
    public string Call { get; set; } = "";

    /// <summary>
    /// Called on each click, in addition to the handler of the object's <see cref="EventListener"/>. Copies of the
    /// button start without handlers.
    /// </summary>
    public List<Action> Handlers { get; } = [];

    public ButtonState State { get; private set; }

    /// <summary>Sets the state and shows its image at once.</summary>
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
        if (State == ButtonState.Disabled || ReactsToPointer)
            SetState(ButtonState.Normal);
    }

    protected internal override void OnDisabled()
    {
        _isPressed = _isHovered = false;
        UpdateAppearance();
        if (!Enabled)
            SetState(ButtonState.Disabled);
    }

    void IClickReceiver.OnClick()
    {
        if (Sound.Length > 0)
            SoundPlayer?.Invoke(Sound);
        var previous = Current;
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
            Current = previous;
        }
    }

    void IPressReceiver.OnPress(bool pressed)
    {
        _isPressed = pressed;
        UpdateAppearance();
    }

    void IHoverReceiver.OnHover(bool over)
    {
        _isHovered = over;
        UpdateAppearance();
    }

    /// <summary>Makes the button look released, because a parent object now handles the press as a drag.</summary>
    internal void CancelPress()
    {
        _isPressed = false;
        UpdateAppearance();
    }

    private void UpdateAppearance()
    {
        if (Object.GetComponent<Widget>() is { } widget)
            widget.Nudge = _isPressed ? Sink : Vector2.Zero;
        if (ReactsToPointer && State != ButtonState.Disabled)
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
