namespace Movra.Game;

/// <summary>Shows a battle again from its record.</summary>
public class PlaybackRunner : XSmartBehaviour;
