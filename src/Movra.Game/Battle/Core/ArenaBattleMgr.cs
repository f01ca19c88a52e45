namespace Movra.Game;

/// <summary>Starts the fights of the arena.</summary>
public class ArenaBattleMgr : Component;
