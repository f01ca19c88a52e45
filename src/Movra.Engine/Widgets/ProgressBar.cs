using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Shows a value from 0 to 1 as the length of <see cref="Bar"/>. If the bar is a filled sprite, its visible part
/// changes instead.
/// </summary>
[TemplateKind("progress", typeof(Sprite))]
public class ProgressBar : Component
{
    private float _value;
    private Widget? _bar;
    private bool _created;

    /// <summary>The value from 0 to 1. Values outside that range are clamped; NaN counts as 0.</summary>
    public float Value
    {
        get => _value;
        set => Set(value, notify: true);
    }

    /// <summary>
    /// The widget that grows. If none is set, it is the child "bar", or else the first child with a sprite.
    /// </summary>
    public Widget? Bar
    {
        get => _bar != null ? _bar : _bar = FindBar();
        set => _bar = value;
    }

    /// <summary>Whether the bar grows upwards instead of to the right.</summary>
    public bool IsVertical { get; set; }

    /// <summary>Units at each end that the bar never covers.</summary>
    public int Inset { get; set; }

    /// <summary>
    /// The name of the <see cref="CallableAttribute">callable</see> method that is called with each new value. It can
    /// belong to this object or to a parent object.
    /// </summary>
    public string Call { get; set; } = "";

    /// <summary>
    /// Called with the new value after each change, also by code, except by <see cref="SetSilently"/>. Copies of the
    /// object have no handlers.
    /// </summary>
    public List<Action<float>> Handlers { get; } = [];

    /// <summary>Sets the value without calling any handlers.</summary>
    public void SetSilently(float value) => Set(value, notify: false);

    protected internal override void OnCreated()
    {
        _created = true;
        UpdateBar();
    }

    /// <summary>
    /// Called when the object's size has changed, for example because a row has set its width after the value was set.
    /// </summary>
    internal void OnResized()
    {
        if (_created)
            UpdateBar();
    }

    private void Set(float value, bool notify)
    {
        value = float.IsNaN(value) ? 0 : Math.Clamp(Round(value), 0, 1);
        if (_value == value)
            return;
        _value = value;
        if (!_created)
            return;
        UpdateBar();
        if (!notify)
            return;
        for (var i = 0; i < Handlers.Count; i++)
            Handlers[i](value);
        if (Call.Length > 0)
            WidgetTree.CallUpwards(Object, Call, value);
    }

    /// <summary>Rounds a value to one that the bar can show. By default, the bar can show any value.</summary>
    private protected virtual float Round(float value) => value;

    /// <summary>The length of the bar at the value 1, in units.</summary>
    private protected int MaxLength =>
        Object.GetComponent<LayoutBox>() is { } box ? (IsVertical ? box.Height : box.Width) - 2 * Inset : 0;

    private protected virtual void UpdateBar()
    {
        if (Bar is not { } bar)
            return;
        if (bar is Sprite { Kind: SpriteKind.Filled } sprite)
        {
            sprite.FillAmount = _value;
            return;
        }
        var length = (int)MathF.Round(MaxLength * _value);
        // Hides the bar at a length of 0, because a sliced sprite can't be narrower than its borders.
        bar.Enabled = length > 0;
        if (IsVertical)
            bar.Height = length;
        else
            bar.Width = length;
    }

    private Widget? FindBar()
    {
        if (Object is null)
            return null;
        if (Object.Find("bar") is { } named && named.GetComponent<Widget>() is { } widget)
            return widget;
        foreach (var child in Object.ChildSpan)
            if (child.GetComponent<Sprite>() is { } first)
                return first;
        return null;
    }
}
