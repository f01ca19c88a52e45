namespace Movra.Game;

/// <summary>Records videos of the game.</summary>
public class RecordMgr : XSmartBehaviour;
