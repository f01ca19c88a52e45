/*
 * Derives a march's label, target text, map position and recall request from one JSON entry of the
 * queue. The typed properties read the entry anew on each access and feed the longer methods, so
 * nothing is cached here. Phase and Type decide most branches, with the target's type as the next
 * test. The state key also looks at the player's other marches, and that, like Recall, needs a
 * main actor to exist.
 */
using static Movra.Game.MARCH_TP;
using static Movra.Game.MarchTo;

namespace Movra.Game;

/// <summary>Reads an entry of the player's march queue.</summary>
public readonly record struct QueuedMarch(JsonTree Entry)
{
    private const int RecallItemType = 102;

    public string Id => Entry.GetString("marchId");

    public string RallyId => Entry.GetString("massId");

    public MARCH_TP Type => (MARCH_TP)Entry.GetInt("marchTp");

    public MarchTo Phase => (MarchTo)Entry.GetInt("marchTo");

    public MAP_TP TargetType => (MAP_TP)Entry.GetInt("mapTp");

    public (int K, int X, int Y) Target => (Entry.GetInt("kid"), Entry.GetInt("endPosX"), Entry.GetInt("endPosY"));

    /// <summary>
    /// A resource cell counts only for the two build types: a MARCH_TP_GUILD_BUILD march to a RES
    /// cell gives true, a MARCH_TP_COLLECT march to the same cell gives false.
    /// </summary>
    public bool TargetsAllianceBuilding =>
        TargetType is MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG || TargetType == MAP_TP.RES && IsBuildMarch;

    /// <summary>
    /// The localization key for the march's state. The tests run from special to general, so a
    /// reinforcement keeps its own key even when its target is a wonder or an alliance building.
    /// </summary>
    public string StateKey
    {
        get
        {
            // Depends on the numeric order of MARCH_TP: the values from MARCH_TP_SCOUT to
            // MARCH_TP_MASS_JOIN, both included, are not peaceful.
            var isPeaceful = Type is < MARCH_TP_SCOUT or > MARCH_TP_MASS_JOIN;
            // Null when the target is no wonder or has no configuration. Both wonder tests below
            // then fail.
            var wonder = TargetType == MAP_TP.WONDER
                ? WorldController.GetWonderCfg(Entry.GetString("mapInfoId"))?.GetInt("type")
                : null;
            var stage = Phase == MARCH_TO_OUT ? 1 : Phase == MARCH_TO_STAY ? 2 : 3;
            return IsReinforcement ? "to_addarmy"
                : isPeaceful && wonder == EnumKingdom.WONDER_BIG ? $"march_Garrison_EC_{stage}"
                : isPeaceful && (wonder == EnumKingdom.WONDER_SMALL || TargetsAllianceBuilding)
                    ? $"march_Garrison_Fortress_{stage}"
                : $"march_state_{(int)Type}_{(int)Phase}";
        }
    }

    public string TargetText
    {
        get
        {
            var (id, level, (_, x, y)) = (Entry.GetString("mapInfoId"), Text("Lv_tips") + Entry.GetInt("lv"), Target);
            if (Type == MARCH_TYPE_SHELTER)
                return Text("march_function_2", Text("mail_function_150"));
            // A returning lord's text names the place he started from, not his destination.
            if (Type == MARCH_TP_LORD_BACK)
                (x, y) = (Entry.GetInt("startPosX"), Entry.GetInt("startPosY"));
            // The first matching arm wins, so the march's type goes before the target's. An
            // occupying army that stays gets the fixed text even on a wonder, while one still on
            // its way falls through to the wonder's name. Names of lords are escaped because
            // players' text could otherwise be read as markup.
            var name = Type switch
            {
                MARCH_TP_OCCUPY when Phase == MARCH_TO_STAY => Text("transport_function_7"),
                MARCH_TP_COLLECT => Text("res_point_" + id)
                    + (WorldController.IsUnionRes((ResType)Entry.GetInt("mapInfoId")) ? "" : level),
                MARCH_TP_MONSTER => Text("monster_" + id) + level,
                MARCH_TP_LORD_BACK => Markup.Escape(GlobalManager.main_actor!.GetMainActorController().lordName),
                _ when TargetType == MAP_TP.BOSS => Text(id) + level,
                _ when TargetType == MAP_TP.WONDER => Text(
                    WorldController.GetWonderCfg(id)?.GetString("name_key") ?? "wonder_" + id),
                _ when TargetsAllianceBuilding => ZubUnionController.GetUnionBuildingName(Entry.GetString("buildId")),
                _ => Entry.GetString("name") is { Length: > 0 } lord ? Markup.Escape(lord) : Text("map_type_0"),
            };
            return Text("march_function_2", Text("clan_function_103", name, x, y));
        }
    }

    private static WorldController World => GlobalManager.main_actor!.GetWorldController();

    private bool IsBuildMarch => Type is MARCH_TP_GUILD_BUILD or MARCH_TP_BUILD_PUBLISH;

    /// <summary>Whether the march brings more soldiers to one of the player's armies.</summary>
    private bool IsReinforcement
    {
        get
        {
            var (type, target) = (Type, Target);
            // Looks for an army already staying on the same cell of the same kingdom. A help march
            // matches only another help march, but a guild build march matches either build type.
            // The march can't match itself, as it is on its way out.
            return Phase == MARCH_TO_OUT && World.marchQueueList.Select(entry => new QueuedMarch(entry)).Any(other =>
                other.Phase == MARCH_TO_STAY && other.Target == target
                && (type == MARCH_TP_HELP && other.Type == type || type == MARCH_TP_GUILD_BUILD && other.IsBuildMarch));
        }
    }

    /// <summary>Returns the cell that the army has reached at a given time.</summary>
    public (int X, int Y) PositionAt(int now)
    {
        var (_, x, y) = Target;
        var path = Entry.GetSubJsonTreeList("posPath")
            .ConvertAll(corner => new Vector2(corner.GetInt("x"), corner.GetInt("y")));
        if (Phase == MARCH_TO_STAY)
            return (x, y);
        // Without at least two corners there is no segment to walk along, so the route becomes a
        // straight line from start to target.
        if (path.Count < 2 || !GlobalManager.IS_NEW_MAP)
            path = [new Vector2(Entry.GetInt("startPosX"), Entry.GetInt("startPosY")), new Vector2(x, y)];
        // The route runs from start to target, so a returning army has to walk it backwards.
        if (Phase == MARCH_TO_BACK)
            path.Reverse();
        // On the map, rows are half as far apart as columns.
        path = path.ConvertAll(static cell => cell with { Y = cell.Y / 2 });
        // The divisor is at least 1, which avoids dividing by zero when both times are equal. With
        // sTime 100, eTime 200 and now 150, progress is 0.5; times outside the march clamp to its
        // ends.
        var progress = Math.Clamp(
            (float)(now - Entry.GetInt("sTime")) / Math.Max(1, Entry.GetInt("eTime") - Entry.GetInt("sTime")), 0, 1);
        var walked = progress * path.Zip(path.Skip(1), Vector2.Distance).Sum();
        // Stays at the last corner if the loop uses up every segment, as it does at progress 1.
        var position = path[^1];
        // Spends the walked distance segment by segment. With segments of 3 and 5 and progress
        // 0.5, walked is 4: the first segment takes 3, and the army is 1/5 along the second.
        foreach (var (from, to) in path.Zip(path.Skip(1)))
        {
            if (walked < Vector2.Distance(from, to))
            {
                position = Vector2.Lerp(from, to, walked / Vector2.Distance(from, to));
                break;
            }
            walked -= Vector2.Distance(from, to);
        }
        // Doubling Y undoes the halving above; the casts drop the fractions.
        return ((int)position.X, (int)(position.Y * 2));
    }

    /// <summary>
    /// Calls the march home. How this works, and whether it is possible, depends on the march's type and state.
    /// </summary>
    public void Recall()
    {
        var (k, x, y) = Target;
        if (Phase != MARCH_TO_OUT)
        {
            // Alliance buildings are tested before the type, because their marches share one
            // request. Collecting is exempt and keeps its own. Types without a request give null,
            // and nothing is sent.
            Action<int, int, int>? request = Type switch
            {
                _ when TargetsAllianceBuilding && Type != MARCH_TP_COLLECT => World.REQ_GROUP_BUILD_BACK,
                MARCH_TP_OCCUPY => World.ReqMarchBackOccupy,
                MARCH_TP_HELP => World.ReqMarchBackHelp,
                MARCH_TP_GARRISON => World.ReqMarchBackGarrison,
                MARCH_TP_COLLECT => World.ReqMarchBackCollet,
                _ => null,
            };
            request?.Invoke(k, x, y);
        }
        else if (Type == MARCH_TP_MASS_JOIN && GlobalManager.IS_NEW_MAP)
        {
            World.ReqMassRepatriate(RallyId, Entry.GetString("uid"));
        }
        else if (Type != MARCH_TP_MASS_PUBLISH)
        {
            // An army on its way out is called back through the item screen, which gets the item
            // type and this march's id.
            UIMarchUseItem.Show(RecallItemType, Id);
        }
    }

    /// <summary>
    /// Without values the text skips string.Format, so braces in it are left as they are.
    /// </summary>
    private static string Text(string key, params object[] values) =>
        values.Length == 0
            ? Localization.Get(key)
            : string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);
}
