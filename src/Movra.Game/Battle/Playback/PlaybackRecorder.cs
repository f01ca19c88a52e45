namespace Movra.Game;

/// <summary>Writes down what a battle shows.</summary>
public class PlaybackRecorder : XSmartBehaviour;
