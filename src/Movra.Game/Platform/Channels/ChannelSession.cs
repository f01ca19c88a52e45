namespace Movra.Game;

/// <summary>The state of a channel's service: whether it is ready, and which player is signed in.</summary>
public sealed class ChannelSession
{
    public bool IsReady { get; set; }

    public bool IsSignedIn { get; set; }

    public string User { get; set; } = "";
}
