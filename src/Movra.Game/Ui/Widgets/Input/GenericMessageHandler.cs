namespace Movra.Game;

/// <summary>Hands the keys that are pressed to the screen manager.</summary>
public sealed class GenericMessageHandler : Component, IKeyReceiver
{
    public void OnKey(Key key) => UIMgr.instance.OnKey(key);
}
