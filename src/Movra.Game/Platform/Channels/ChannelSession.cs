namespace Movra.Game;

/// <summary>How far a channel's service is with the player.</summary>
public sealed class ChannelSession
{
    public bool IsReady { get; set; }

    public bool IsSignedIn { get; set; }

    public string User { get; set; } = "";
}
