namespace Movra.Game;

/// <summary>Starts the battles of the campaign.</summary>
public class MainlineBattleMgr : Component;
