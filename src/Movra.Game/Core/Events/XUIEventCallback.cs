namespace Movra.Game;

/// <summary>A screen's reply handler. A reply that comes while the screen is hidden is dropped.</summary>
public sealed class XUIEventCallback(Component? ui, UIEventCallback? cb)
{
    public static implicit operator UIEventCallback(XUIEventCallback bound) => bound.Callback;

    public void Callback(JsonTree ud)
    {
        if (ui == null || ui.Object.ActiveInHierarchy)
            cb?.Invoke(ud);
    }
}
