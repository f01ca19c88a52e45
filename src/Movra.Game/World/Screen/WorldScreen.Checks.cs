using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// What is tested and asked before an army leaves.
public abstract partial class WorldScreen
{
    protected static bool IsAbroad => PlayerInfo.isCrossServer;

    protected static bool CanRally() =>
        Check(Union.gid != "", "rally_function_1") && Check(City.CheckBuilding("B27"), "rally_function_2");

    /// <summary>Whether a place lies in the lord's own kingdom; tells him if not.</summary>
    protected static bool IsInOwnKingdom(JsonTree place) => Check(place.GetInt("k") == Lord.k, "msg_map1_ac");

    /// <summary>Not from abroad, and not where the temples forbid it.</summary>
    protected static bool MayMarch(JsonTree place, MARCH_TP type, string? wonderId = null) =>
        !IsAbroad && World.CheckCanMarchTemple(place.GetInt("x"), place.GetInt("y"), type, true, wonderId);

    /// <summary>Asks first while the player's own shield is up.</summary>
    protected static void ConfirmShieldLoss(StdCallbackFunc go, string question = "Maincity_113")
    {
        if (Buffs.GetTimeBuffValue("10_shield") > 0)
            ShowConfirm(Text(question), go);
        else
            go();
    }

    protected static void BeforeScouting(JsonTree place, StdCallbackFunc go, string? wonderId = null)
    {
        if (MayMarch(place, MARCH_TP_SCOUT, wonderId))
            UIWarFever.Check(() => ConfirmShieldLoss(go));
    }

    /// <param name="type">An attack or a rally.</param>
    /// <param name="go">Hears the heroes' presets.</param>
    /// <param name="blocked">Hears that a checkpoint is in the way, to which the map has moved.</param>
    protected static void BeforeAttack(JsonTree place, MARCH_TP type, UIEventCallback go, Action? blocked = null,
        string? wonderId = null)
    {
        if (!MayMarch(place, type, wonderId))
            return;
        var (k, x, y) = place.Place();
        if (World.CheckCanMarch(x, y, MARCH_TP_ATK_PLAYER))
            Heroes.ReqHeroMarchList(k, x, y, presets => UIWarFever.Check(() => ConfirmShieldLoss(() => go(presets))),
                MARCH_TP_ATK_PLAYER);
        else
            blocked?.Invoke();
    }

    /// <summary>Lets the player choose more troops for those that he has in a building or wonder.</summary>
    /// <param name="record">Its "publisher" and "participant".</param>
    /// <param name="present">The soldiers of all who are there or on the way.</param>
    protected static void SendSupply(
        JsonTree record, JsonTree place, MARCH_TP type, int limit, int present, UIEventCallback cb, int wonderId = 0)
    {
        var (k, x, y) = place.Place();
        if (World.CanSupply(k, x, y) is var state && (state == 0 || !Check(state == 1, "msg_addarmy_failed")))
            return;
        var own = World.GetSupplyTroopsFormation(record, k, x, y)!;
        UISelectArmyToMarch.ShowUnionBuildSupplyWonderTroops(
            (int)type, limit, limit - present, present, own.GetInt("alreadyArriveMineNums"), own.GetBool("isPublisher"),
            own.GetInt("lordArrive"), own.GetSubJsonTreeList("hero_list"), place, cb, wonderId);
    }
}
