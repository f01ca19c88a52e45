namespace Movra.Game;

/// <summary>Passes key presses to the screen manager.</summary>
public sealed class GenericMessageHandler : Component, IKeyReceiver
{
    public void OnKey(Key key) => UIMgr.instance.OnKey(key);
}
