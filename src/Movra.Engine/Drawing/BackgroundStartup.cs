namespace Movra.Engine.Drawing;

/// <summary>How a game begins while its window still opens, which takes a while.</summary>
/// <param name="Launch">Starts the game, on another thread. Its first frames run there, unseen.</param>
/// <param name="Prepare">Brings to the graphics device what the first picture needs, as soon as there is one.</param>
/// <param name="IsReady">Whether the player can begin. Until then nothing is shown, unless it takes long.</param>
public sealed record BackgroundStartup(Action Launch, Action Prepare, Func<bool> IsReady);
