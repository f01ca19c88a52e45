namespace Movra.Engine.Widgets;

public sealed partial class PointerEvents
{
    private SceneObject? _focused;

    /// <summary>The object that the keyboard writes into, or null.</summary>
    public SceneObject? Focused
    {
        get => _focused is { IsDestroyed: false } ? _focused : null;
        set => FocusOn(value);
    }

    private void FocusOn(SceneObject? o)
    {
        var target = o is { IsDestroyed: false } && o.GetComponent<TextInput>() is { IsRunning: true } ? o : null;
        var former = Focused;
        if (ReferenceEquals(former, target))
            return;
        _focused = target;
        if (former is not null)
            former.GetComponent<TextInput>()?.OnFocus(false);
        if (target is not null)
            target.GetComponent<TextInput>()?.OnFocus(true);
    }

    private void Poll()
    {
    }
}
