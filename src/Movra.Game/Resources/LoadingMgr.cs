namespace Movra.Game;

/// <summary>Loads levels and tells how far it is.</summary>
public class LoadingMgr : XSmartBehaviour;
