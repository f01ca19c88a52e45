namespace Movra.Game;

/// <summary>A distribution channel that handles both sign-in and payments.</summary>
public interface IChannelBridge : ILoginAdapter, IPayAdapter;
