namespace Movra.Game;

/// <summary>A battle that always takes place in the forest, even if its context names another scene.</summary>
public class CombatTestBattleState(string name, XSmartBehaviour owner) : GeneralBattleState(name, owner)
{
    protected override string SceneName => TestControllerBase.Scene;
}
