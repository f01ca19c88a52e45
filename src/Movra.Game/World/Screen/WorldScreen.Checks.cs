using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// Checks and confirmations before an army leaves.
public abstract partial class WorldScreen
{
    protected static bool IsAbroad => PlayerInfo.isCrossServer;

    protected static bool CanRally() =>
        Check(Union.gid != "", "rally_function_1") && Check(City.CheckBuilding("B27"), "rally_function_2");

    /// <summary>Returns whether a position lies in the lord's own kingdom. If not, a message tells him so.</summary>
    protected static bool IsInOwnKingdom(JsonTree position) => Check(position.GetInt("k") == Lord.k, "msg_map1_ac");

    /// <summary>
    /// Whether an army may march to a position. It can't while the player looks at another kingdom, or if the target is
    /// a temple out of reach.
    /// </summary>
    protected static bool CanMarch(JsonTree position, MARCH_TP type, string? wonderId = null) =>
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

    protected static void ConfirmScouting(JsonTree position, StdCallbackFunc proceed, string? wonderId = null)
    {
        if (CanMarch(position, MARCH_TP_SCOUT, wonderId))
            UIWarFever.Check(() => ConfirmShieldLoss(proceed));
    }

    /// <param name="type">The type of march: an attack or a rally.</param>
    /// <param name="proceed">Called with the heroes' presets if the attack can go ahead.</param>
    /// <param name="onBlocked">Called if a checkpoint blocks the way. The map has then moved to the checkpoint.</param>
    protected static void ConfirmAttack(JsonTree position, MARCH_TP type, UIEventCallback proceed,
        Action? onBlocked = null,
        string? wonderId = null)
    {
        if (!CanMarch(position, type, wonderId))
            return;
        var (k, x, y) = position.GetPosition();
        if (World.CheckCanMarch(x, y, MARCH_TP_ATK_PLAYER))
            Heroes.ReqHeroMarchList(k, x, y, presets =>
                UIWarFever.Check(() => ConfirmShieldLoss(() => proceed(presets))),
                MARCH_TP_ATK_PLAYER);
        else
            onBlocked?.Invoke();
    }

    /// <summary>Lets the player send more soldiers to an army that he already has in a building or wonder.</summary>
    /// <param name="record">The building's record, with its "publisher" and "participant".</param>
    /// <param name="soldiersThere">The number of all players' soldiers that are there or on their way.</param>
    protected static void SendSupply(
        JsonTree record, JsonTree position, MARCH_TP type, int limit, int soldiersThere, UIEventCallback cb,
        int wonderId = 0)
    {
        var (k, x, y) = position.GetPosition();
        if (World.CanSupply(k, x, y) is var state && (state == 0 || !Check(state == 1, "msg_addarmy_failed")))
            return;
        var own = World.GetSupplyTroopsFormation(record, k, x, y)!;
        UISelectArmyToMarch.ShowUnionBuildSupplyWonderTroops(
            (int)type, limit, limit - soldiersThere, soldiersThere, own.GetInt("alreadyArriveMineNums"),
            own.GetBool("isPublisher"),
            own.GetInt("lordArrive"), own.GetSubJsonTreeList("hero_list"), position, cb, wonderId);
    }
}
