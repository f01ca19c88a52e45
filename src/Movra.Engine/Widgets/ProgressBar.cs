using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Shows a value from 0 to 1 by the width of <see cref="Bar"/>, or by the shown part of it when it is a filled sprite.
/// </summary>
[TemplateKind("progress", typeof(Sprite))]
public class ProgressBar : Component
{
    private float _value;
    private Widget? _bar;
    private bool _created;

    /// <summary>From 0 to 1; what lies outside is clamped, and no number at all counts as 0.</summary>
    public float Value
    {
        get => _value;
        set => Set(value, notify: true);
    }

    /// <summary>The widget that grows; null for the child "bar" or the first widget below.</summary>
    public Widget? Bar
    {
        get => _bar != null ? _bar : _bar = FindBar();
        set => _bar = value;
    }

    /// <summary>The bar grows upwards.</summary>
    public bool IsUpright { get; set; }

    /// <summary>Units at each end that the bar never covers.</summary>
    public int Inset { get; set; }

    /// <summary>A callable method that hears the new value, on the nearest object above that has it.</summary>
    public string Call { get; set; } = "";

    /// <summary>
    /// Run after each real change, also one made by code and from within a handler. Copies start without any.
    /// </summary>
    public List<Action<float>> Handlers { get; } = [];

    /// <summary>Changes the value without telling anyone.</summary>
    public void SetSilently(float value) => Set(value, notify: false);

    protected internal override void OnCreated()
    {
        _created = true;
        Show();
    }

    /// <summary>A row may give the bar its length after it got its value.</summary>
    internal void OnResized()
    {
        if (_created)
            Show();
    }

    private void Set(float value, bool notify)
    {
        value = float.IsNaN(value) ? 0 : Math.Clamp(Round(value), 0, 1);
        if (_value == value)
            return;
        _value = value;
        if (!_created)
            return;
        Show();
        if (!notify)
            return;
        for (var i = 0; i < Handlers.Count; i++)
            Handlers[i](value);
        if (Call.Length > 0)
            WidgetTree.CallUpwards(Object, Call, value);
    }

    /// <summary>The nearest value that the bar can take.</summary>
    private protected virtual float Round(float value) => value;

    /// <summary>The length that the value runs over, in units.</summary>
    private protected int Length =>
        Object.GetComponent<LayoutBox>() is { } box ? (IsUpright ? box.Height : box.Width) - 2 * Inset : 0;

    private protected virtual void Show()
    {
        if (Bar is not { } bar)
            return;
        if (bar is Sprite { Kind: SpriteKind.Filled } sprite)
        {
            sprite.FillAmount = _value;
            return;
        }
        var length = (int)MathF.Round(Length * _value);
        // A sliced bar can't be drawn narrower than its ends.
        bar.Enabled = length > 0;
        if (IsUpright)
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
        foreach (var child in Object.ChildList)
            if (child.GetComponent<Sprite>() is { } first)
                return first;
        return null;
    }
}
