namespace Movra.Game;

/// <summary>A distribution channel, by whose service its players both sign in and pay.</summary>
public interface IChannelBridge : ILoginAdapter, IPayAdapter;
