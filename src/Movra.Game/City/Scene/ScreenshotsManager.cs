namespace Movra.Game;

/// <summary>Frames the city view around the screen of a building.</summary>
public class ScreenshotsManager : XSmartBehaviour;
