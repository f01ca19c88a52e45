namespace Movra.Game;

/// <summary>Effects that cover the screen.</summary>
public class ScreenEffectManager : Component;
