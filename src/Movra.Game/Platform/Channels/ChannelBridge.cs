namespace Movra.Game;

/// <summary>Base of the channels that lie on the object for outside services, where their answers arrive.</summary>
public abstract class ChannelBridge<T>(string channel) : XSmartBehaviour, IChannelBridge where T : ChannelBridge<T>, new()
{
    public static T instance => GlobalManager.sdk_node.CheckAddComponent<T>();

    public string GetLoginPlatformName() => channel;
}
