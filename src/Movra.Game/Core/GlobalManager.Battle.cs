namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>The actor of side A in the current battle, or the player's main actor outside battles.</summary>
    public static SceneObject? main_combat_actor =>
        instance.currentBattleState?.aPlayer is { IsDestroyed: false } actor ? actor : main_actor;

    public bool isBattleStart => currentBattleState?.battleState == BATTLE_STATE.START;

    public bool isBattleEnd => currentBattleState?.battleState == BATTLE_STATE.END;

    /// <summary>Whether the recorded visible actions of a battle are being shown.</summary>
    public bool isPlayback => currentBattleState?.name == "playback";

    /// <summary>Whether a recorded battle is being simulated again.</summary>
    public bool isPlaybackBattle => currentBattleState?.name == "playback_general";

    /// <summary>Returns the team that a unit belongs to.</summary>
    public FormationController? GetCurrentFormationController(SceneObject hero) =>
        currentBattleState!.aPlayerFormation!.IsMyHero(hero)
            ? currentBattleState.aPlayerFormation
            : currentBattleState.bPlayerFormation;

    /// <summary>Returns the direction in which side A attacks.</summary>
    public static Vector3 GetAttackDirection() => GridManager.instance.GetForwardDirection();

    public Vector3 GetRightDirection() => GridManager.instance.GetRightDirection();

    public Vector3 GetUpDirection() => GridManager.instance.GetUpDirection();

    public static bool IsPositiveAttackDirection(SceneObject hero) => GridManager.instance.GetDirZFactor(hero) > 0;

    /// <summary>Returns the direction along the battlefield in which a unit faces.</summary>
    public static Vector3 GetAttackDirection(SceneObject unit) =>
        GetAttackDirection() * GridManager.instance.GetDirZFactor(unit);

    public static Vector3 GetCampAttackDirection(string camp) => GetAttackDirection() * GetCampAttackDirFactor(camp);

    public static Vector3 GetCampAttackDirection(SceneObject unit) =>
        GetCampAttackDirection(SceneObjectEx.GetCamp(unit));

    /// <summary>Returns 1 for side A and -1 for side B.</summary>
    public static int GetCampAttackDirFactor(string camp) => camp == instance.currentBattleState!.aPlayerCamp ? 1 : -1;

    public static int GetCampAttackDirFactor(SceneObject unit) => GetCampAttackDirFactor(SceneObjectEx.GetCamp(unit));

    /// <summary>Returns the position of the spawn point to which the battle's grid is bound.</summary>
    public Vector3 GetMidLineOrigin() => GridManager.instance.GetRefPos();

    /// <summary>Returns the nearest enemy that a unit can target.</summary>
    public SceneObject? FindRefSceneObject(SceneObject hero) => currentBattleState!.FindEnemy(hero);
}
