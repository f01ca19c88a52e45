namespace Movra.Engine.Drawing;

/// <summary>Starts the game in the background while its window opens.</summary>
/// <param name="Launch">Starts the game. This and the first frames, which aren't drawn, run on another thread.</param>
/// <param name="Prepare">Loads what the first drawn frame needs, as soon as there is a graphics device.</param>
/// <param name="IsReady">Whether the first screen can be shown. Until then, the window stays empty, up to a time
/// limit.</param>
public sealed record BackgroundStartup(Action Launch, Action Prepare, Func<bool> IsReady);
