namespace Movra.Game;

/// <summary>Wraps a screen's reply handler. Replies that arrive while the screen is hidden are dropped.</summary>
public sealed class XUIEventCallback(Component? ui, UIEventCallback? cb)
{
    public static implicit operator UIEventCallback(XUIEventCallback bound) => bound.Callback;

    public void Callback(JsonTree ud)
    {
        if (ui == null || ui.Object.ActiveInHierarchy)
            cb?.Invoke(ud);
    }
}
