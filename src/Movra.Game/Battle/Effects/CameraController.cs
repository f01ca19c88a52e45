namespace Movra.Game;

/// <summary>Leads the main camera.</summary>
public class CameraController : XSmartBehaviour;
