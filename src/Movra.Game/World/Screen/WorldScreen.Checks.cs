using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// Checks and confirmations before an army leaves.
public abstract partial class WorldScreen
{
    /// <summary>Whether the player is viewing another kingdom.</summary>
    protected static bool IsAbroad => PlayerInfo.isCrossServer;

    /// <summary>Returns whether the player can start a rally. If not, shows the reason.</summary>
    protected static bool CheckCanRally() =>
        Check(Union.gid != "", "rally_function_1") && Check(City.CheckBuilding("B27"), "rally_function_2");

    /// <summary>Returns whether a position is in the kingdom of the player's castle. If not, shows a message.</summary>
    protected static bool CheckInOwnKingdom(JsonTree position) => Check(position.GetInt("k") == Lord.k, "msg_map1_ac");

    /// <summary>
    /// Returns whether an army may march to a position. Returns false while the player is viewing another kingdom. Also
    /// returns false, and shows a message, if the rules for temple islands forbid the march.
    /// </summary>
    protected static bool CheckCanMarch(JsonTree position, MARCH_TP type, string? wonderId = null) =>
        !IsAbroad && World.CheckCanMarchTemple(position.GetInt("x"), position.GetInt("y"), type, true, wonderId);

    /// <summary>
    /// Runs an action that ends the player's shield. If the shield is active, he has to confirm first.
    /// </summary>
    protected static void ConfirmShieldLoss(StdCallbackFunc proceed, string question = "Maincity_113")
    {
        if (Buffs.GetTimeBuffValue("10_shield") > 0)
            ShowConfirm(Text(question), proceed);
        else
            proceed();
    }

    /// <summary>
    /// Runs an action that causes war fever and ends the player's shield, after he has been warned of both.
    /// </summary>
    protected static void ConfirmWar(StdCallbackFunc proceed) => UIWarFever.Check(() => ConfirmShieldLoss(proceed));

    /// <param name="type">The type of march: an attack or a rally.</param>
    /// <param name="proceed">Called with the player's saved formations if the attack can go ahead.</param>
    /// <param name="onBlocked">Called if a checkpoint blocks the way. The map has then moved to the checkpoint.</param>
    protected static void ConfirmAttack(JsonTree position, MARCH_TP type, UIEventCallback proceed,
        Action? onBlocked = null,
        string? wonderId = null)
    {
        if (!CheckCanMarch(position, type, wonderId))
            return;
        var (k, x, y) = position.GetPosition();
        if (World.CheckCanMarch(x, y, MARCH_TP_ATK_PLAYER))
            Heroes.ReqHeroMarchList(k, x, y, presets => ConfirmWar(() => proceed(presets)), MARCH_TP_ATK_PLAYER);
        else
            onBlocked?.Invoke();
    }

    /// <summary>Lets the player send more soldiers to an army that he already has in a building or wonder.</summary>
    /// <param name="record">The building's record, with the player who leads the troops there as "publisher" and the
    /// others as "participant".</param>
    /// <param name="soldiersThere">The number of soldiers, of all players, that are there or on their way.</param>
    protected static void SendMoreSoldiers(
        JsonTree record, JsonTree position, MARCH_TP type, int limit, int soldiersThere, UIEventCallback cb,
        int wonderId = 0)
    {
        var (k, x, y) = position.GetPosition();
        if (World.CanSupply(k, x, y) is var supplyState
            && (supplyState == 0 || !Check(supplyState == 1, "msg_addarmy_failed")))
            return;
        var ownTroops = World.GetSupplyTroopsFormation(record, k, x, y)!;
        UISelectArmyToMarch.ShowUnionBuildSupplyWonderTroops(
            (int)type, limit, limit - soldiersThere, soldiersThere, ownTroops.GetInt("alreadyArriveMineNums"),
            ownTroops.GetBool("isPublisher"),
            ownTroops.GetInt("lordArrive"), ownTroops.GetSubJsonTreeList("hero_list"), position, cb, wonderId);
    }
}
