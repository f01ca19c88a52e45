namespace Movra.Game;

/// <summary>
/// Describes a battle before it starts: the two sides, the scene, the time limit and the handler for the result.
/// </summary>
public sealed class BattleContext
{
    public const int CampaignPk = 4;
    public const int ArenaPk = 15;
    public const int TestPk = -1;

    public required SceneObject aPlayer { get; init; }

    public required SceneObject? bPlayer { get; init; }

    /// <summary>The kind of battle, such as <see cref="ArenaPk"/>.</summary>
    public int pkType { get; init; }

    public required string sceneName { get; init; }

    /// <summary>Seconds after which side B wins; 0 for no limit.</summary>
    public int maxBattleTime { get; init; }

    public XEventHandler? onBattleOver { get; init; }

    public int battleIndex { get; init; }

    /// <summary>
    /// The seed for the battle's random numbers. If it is 0, the battle takes one from the clock and stores it here.
    /// </summary>
    public uint randomSeed { get; set; }

    public string bgmName { get; init; } = "";

    public string combatDisplayName { get; init; } = "";

    /// <summary>
    /// Rows of "scene_camera": optionally where the camera starts, then where it stays during the fight.
    /// </summary>
    public List<string>? cameraSetting { get; init; }

    /// <summary>The player's recorded actions if this battle repeats an earlier one; null otherwise.</summary>
    public JsonTree? userInput { get; init; }

    /// <summary>The ids of the player's heroes by position, which are stored with the recorded battle.</summary>
    public string[]? saveFormation { get; init; }

    /// <param name="bgmName">Null to play the usual battle music.</param>
    public static BattleContext CreateBattleContext(
        SceneObject aPlayer, SceneObject? bPlayer, int pkType, string sceneName, int maxBattleTime,
        XEventHandler? onBattleOver, int battleIndex = 0, uint randomSeed = 0, string? bgmName = "",
        string combatDisplayName = "", List<string>? cameraSetting = null,
        JsonTree? userInput = null, string[]? saveFormation = null) => new()
        {
            aPlayer = aPlayer,
            bPlayer = bPlayer,
            pkType = pkType,
            sceneName = sceneName,
            maxBattleTime = maxBattleTime,
            onBattleOver = onBattleOver,
            battleIndex = battleIndex,
            randomSeed = randomSeed,
            bgmName = bgmName ?? ConfigManager.misc.GetString("bgm_battle"),
            combatDisplayName = combatDisplayName,
            cameraSetting = cameraSetting,
            userInput = userInput,
            saveFormation = saveFormation,
        };
}
