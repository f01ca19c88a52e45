namespace Movra.Game;

/// <summary>A battle in the forest, whatever scene its context names.</summary>
public class CombatTestBattleState(string name, XSmartBehaviour owner) : GeneralBattleState(name, owner)
{
    protected override string SceneName => TestControllerBase.Scene;
}
