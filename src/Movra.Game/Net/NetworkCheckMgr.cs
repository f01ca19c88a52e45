namespace Movra.Game;

/// <summary>Measures the server lines and keeps the fastest.</summary>
public class NetworkCheckMgr : XSmartBehaviour;
