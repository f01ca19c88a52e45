namespace Movra.Game;

/// <summary>Leads the city's hero by the player's input.</summary>
public class InputMgr : XSmartMonoSingleton<InputMgr>;
