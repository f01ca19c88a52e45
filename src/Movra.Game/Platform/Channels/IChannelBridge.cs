namespace Movra.Game;

/// <summary>A distribution channel whose service handles both sign-in and payments.</summary>
public interface IChannelBridge : ILoginAdapter, IPayAdapter;
