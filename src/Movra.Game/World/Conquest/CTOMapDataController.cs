namespace Movra.Game;

/// <summary>The state of every island.</summary>
public class CTOMapDataController : XSmartBehaviour;
