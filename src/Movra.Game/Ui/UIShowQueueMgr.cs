namespace Movra.Game;

/// <summary>Shows popups one after the other.</summary>
public class UIShowQueueMgr : XSmartBehaviour;
