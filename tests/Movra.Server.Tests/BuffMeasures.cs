/*
 * Maps the name of a buff to a function that measures the value it affects on a given player, and
 * to the way that value should change. FindMeasure handles names built from a soldier type or a
 * resource and passes the rest to FindOtherMeasure. The measures run real game code: they send
 * marches, start work or read a limit, and return a plain number. Many of them write to the
 * player's transaction, for example by spending resources or placing cells, so a comparison with
 * and without a buff needs the same starting state for both.
 */
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Primitives;

namespace Movra.Server.Tests;

/// <summary>Measures the value that a buff is meant to change, such as travel time or army size.</summary>
internal static class BuffMeasures
{
    /// <summary>
    /// How a buff of size b changes the measured value: it is multiplied by 1 + b, divided by 1 + b, increased by b, or
    /// changed in another way.
    /// </summary>
    public enum Change
    {
        Multiplies,
        /// <summary>
        /// A buff of 0.25 turns 100 seconds into 100 / 1.25 = 80.
        /// </summary>
        Divides,
        Adds,
        /// <summary>
        /// No formula links the size of the buff to the value. Names without a known measure also
        /// get this, with a measure that is constantly 0.
        /// </summary>
        ChangesOtherwise,
    }

    /// <summary>
    /// The name is cut at its first underscore only, so "10_atk_a" becomes "10" and "atk_a". Type
    /// 10 is measured with S1, other types with the soldier of the same number. For costs, the
    /// grade picks a block of five soldiers: "2_3_c_r" gives 5 * 2 + 2, so S12. The catch-all for
    /// two parts must stay below the specific patterns, or it would take their names.
    /// </summary>
    public static (Change Change, Func<Player, double> Measure) FindMeasure(string buff) => buff.Split('_', 2) switch
    {
        [var type, "atk_a" or "def_a" or "hp"] => (Change.Multiplies, lord =>
            FieldBattle.MightOf([new Force("", new Army([(type == "10" ? "S1" : "S" + type, 1000)], []), lord)], [])),
        [var type, [var grade, '_', 'c', 'r']] => (Change.Divides, lord =>
            AmountSpent(lord, "R", () => StartTraining(lord, $"S{(5 * (grade - '1')) + int.Parse(type)}", 100))),
        [_, "RES_yield"] => (Change.Multiplies, static lord => HourlyYield(lord, "R")),
        [_, [var resource, '_', 'y', 'i', 'e', 'l', 'd']] =>
            (Change.Multiplies, lord => HourlyYield(lord, $"{resource}")),
        [_, var effect] => FindOtherMeasure(effect),
        _ => (Change.ChangesOtherwise, static _ => 0),
    };

    /// <summary>
    /// Takes the part of the name after the first underscore. Marches are measured on targets made
    /// for the purpose, since the distance and kind of the target decide which buffs count.
    /// </summary>
    private static (Change Change, Func<Player, double> Measure) FindOtherMeasure(string effect) => effect switch
    {
        "spd_march" =>
            (Change.Divides, static lord =>
                TravelSeconds(lord, MarchType.Camp, CreateDistantCell(lord, CellKind.Empty))),
        "u_spd_march" =>
            (Change.Divides, static lord =>
                TravelSeconds(lord, MarchType.Camp, CreateCellOnOwnLand(lord, CellKind.Empty))),
        "spd_collectmarch" => (Change.Divides,
            static lord => TravelSeconds(lord, MarchType.Gather, CreateDistantCell(lord, CellKind.Resource))),
        "spd_mass" => (Change.Divides, static lord =>
        {
            // The gathering time is ended by calling the handler directly, and only then is the
            // travel time read, so the result is the rally's march and not its wait.
            var rally = Send(lord, MarchType.Rally, CreateDistantCell(lord, CellKind.Lair));
            rally.Handler.OnTimeUp(rally);
            return rally.Data.Long("seconds");
        }),
        "spd_transport" => (Change.Divides, static lord => TravelSeconds(
            lord, MarchType.Transport, lord.Tx.Lords.Where("alliance = @0 AND id <> @1", lord.AllianceId, lord.Id)
                .MaxBy(ally => Routes.Distance(lord.Tx, lord.Place, ally.Place))!.Place)),
        "march_size" => (Change.Multiplies, static lord => lord.ArmyLimit),
        "array_limit" => (Change.Adds, static lord => lord.MarchLimit),
        "wt" => (Change.Multiplies,
            static lord =>
                SendAndArrive(lord, MarchType.Gather, CreateDistantCell(lord, CellKind.Resource)).Data.Long("aim")),
        "spd_collect" => (Change.Divides, static lord =>
            SendAndArrive(lord, MarchType.Gather, CreateDistantCell(lord, CellKind.Resource)) is var march
            ? march.End - march.Start : 0),
        "damage_monster" or "damage_monster_1" =>
            (Change.Multiplies, static lord => HuntDamage(lord, CreateDistantCell(lord, CellKind.Monster))),
        "u_monster_damage" =>
            (Change.Multiplies, static lord => HuntDamage(lord, CreateCellOnOwnLand(lord, CellKind.Monster))),
        "consume_energy" => (Change.Divides, static lord =>
            Send(lord, MarchType.Hunt, CreateDistantCell(lord, CellKind.Monster)).Data.Long("energy")),
        "limit_energy" => (Change.Adds, static lord =>
        {
            (lord.Data["a_power"], lord.Data["a_power_t"]) = (0, 0);
            // With the stored amount and its time both at 0, there is a very long time to catch up
            // on, so the energy refills to its limit and the result is that limit.
            lord.CatchUp();
            return lord.Data.Long("a_power");
        }),
        "lord_exp" => (Change.Multiplies, static lord =>
        {
            // The difference is taken because the buff acts on the experience being added, not on
            // what the lord already has.
            var oldExperience = lord.Data.Long("lord.exp");
            lord.AddLordExp(1000);
            return lord.Data.Long("lord.exp") - oldExperience;
        }),
        "cy_cellar" => (Change.Multiplies, static lord => lord.ProtectedAmount("R")),
        "contain_ws_s" => (Change.Multiplies, static lord => new Hospital(lord).FreeBeds),
        "spd_build" => (Change.Divides, static lord => StartUpgrade(lord)),
        "spd_build_res" => (Change.Divides, static lord => AmountSpent(lord, "W", () => StartUpgrade(lord))),
        "spd_technology" => (Change.Divides, static lord =>
            DurationOf(lord, static action =>
                action.studyTech(), ("build_idu", FindSlot(lord, "B19")), ("tech_id", "CARAVANS"))),
        "spd_train" => (Change.Divides, static lord => StartTraining(lord, "S1", 100)),
        "train_scaling" => (Change.Multiplies, static lord =>
        {
            // Counts down until training is accepted, which yields the largest permitted number.
            // 600 is the highest result possible, so the limit including the buff must not exceed
            // it.
            var soldierCount = 600;
            while (!Succeeds(() => StartTraining(lord, "S1", soldierCount)))
                soldierCount--;
            return soldierCount;
        }),
        "spd_treat" => (Change.Divides, static lord =>
        {
            // Replaces the S6 entry with 500 soldiers, all wounded, so that there are enough for
            // the 200 to be cured.
            lord.Soldiers["S6"] = new JsonObject { ["soldier_id"] = "S6", ["sum"] = 500, ["hurt"] = 500 };
            return DurationOf(
                lord, static action => action.cureSoldier(), ("build_idu", FindSlot(lord, Hospital.BuildingType)),
                ("cure_json", """{"S6":200}"""));
        }),
        "spd_trap" => (Change.Divides,
            static lord => DurationOf(lord, static action => action.trainTraps(), ("id", "T1"), ("num", "100"))),
        "flag_num" => (Change.Adds, static lord =>
        {
            // Places real flags until the game refuses another. The counter is raised before use,
            // so the flags stand 1, 2, 3 cells to the side and so on, and it ends as the number
            // placed. It is 0 if the first is refused.
            var (territory, flagCount) = (new Territory(lord.Alliance!, lord.Place.Kingdom), 0);
            while (territory.LimitRefusal(lord, Territory.Flag) == null)
                Site.Create(lord.Alliance!, lord.Place with { X = lord.Place.X + ++flagCount }, Territory.Flag);
            return flagCount;
        }),
        "u_build_res" => (Change.Divides, static lord =>
            new Territory(lord.Alliance!, lord.Place.Kingdom).Cost(lord, lord.Tables["union_build"][Territory.Fort]!)
                .Amounts().First().Amount),
        "shield" => (Change.ChangesOtherwise,
            static lord => Assault.RefusalFor(CreateEnemy(lord), lord.Tx.Cells.At(lord.Place)) == null ? 0 : 1),
        "antiscout" or "falseinfo" => (Change.ChangesOtherwise, static lord =>
        {
            // The scout is sent by a new player and its arrival is handled at once, without
            // letting the travel time pass.
            var scout = lord.Tx.Marches.Send(CreateEnemy(lord), MarchType.Scout, lord.Place, Army.None);
            scout.Handler.OnArrived(scout, lord.Tx.Cells.At(lord.Place));
            // The report is taken to be the newest letter, so nothing may send another one between
            // the arrival and this query.
            var mail = JsonNode.Parse(
                lord.Tx.Sql.Column<string>("SELECT body FROM letters ORDER BY id DESC LIMIT 1")[0]);
            // Adds up the soldiers of all reported defenders. A report without a list of defenders
            // counts as 0, so hidden and falsified numbers both show as a changed sum.
            return (mail.At("report.defenders") as JsonArray ?? [])
                .Sum(force => force.At("soldiers").Amounts().Sum(kind => kind.Amount));
        }),
        _ => (Change.ChangesOtherwise, static _ => 0),
    };

    private static Player CreateEnemy(Player lord) => Player.Create(lord.Tx);

    /// <summary>
    /// Aims 30 cells away and takes the nearest free place, so that the journey is long enough for
    /// a change in speed to show in whole seconds.
    /// </summary>
    private static Place CreateDistantCell(Player lord, CellKind kind) =>
        CreateCell(lord, kind, lord.Tx.Cells.NearestFreePlace(lord.Place with { X = lord.Place.X + 30 })!.Value);

    /// <summary>
    /// Tries the offsets from -12 to 12, farthest first (-12, 12, -11, 11 and so on), and takes the
    /// first free place where the lord has the home advantage. It throws if there is none.
    /// </summary>
    private static Place CreateCellOnOwnLand(Player lord, CellKind kind) => CreateCell(
        lord, kind,
        Enumerable.Range(-12, 25).OrderByDescending(Math.Abs)
            .Select(offset => lord.Place with { X = lord.Place.X + offset })
            .First(place => lord.Tx.Cells.IsFree(place) && lord.HasHomeAdvantageAt(place)));

    private static Place CreateCell(Player lord, CellKind kind, Place place)
    {
        // An empty cell needs no entry. Others get so much life and stock that neither a single
        // hunt nor a gathering army should exhaust them, which would cap the measured value.
        // HuntDamage relies on this exact life.
        if (kind != CellKind.Empty)
            lord.Tx.Cells.Put(new Cell(place, kind,
                new JsonObject { ["type"] = 1, ["lv"] = 1, ["life"] = 1_000_000_000, ["num"] = 1_000_000 }));
        return place;
    }

    private static double TravelSeconds(Player lord, MarchType type, Place target) =>
        Send(lord, type, target).Data.Long("seconds");

    private static March Send(Player lord, MarchType type, Place target)
    {
        // Gives the hero the lowest star and quality, so that he adds no bonuses.
        (lord.GetHero("H21").Record["star"], lord.GetHero("H21").Record["quality"]) = (1, 1);
        // Refills the energy on every call, so that a hunt is not refused for lack of it.
        lord.Data["a_power"] = 1000;
        // One set of options serves all march types, so callers choose only type and target. The
        // army is 50 soldiers of the first kind at home, which must exist, and only a hunt takes
        // the hero along.
        return lord.Tx.Marches.Send(
            lord, type, target, new Army([(lord.SoldiersAtHome[0].Id, 50)], type == MarchType.Hunt ? ["H21"] : []),
            new JsonObject { ["lastTime"] = 300, ["atkNum"] = 10,
                ["resources"] = new JsonArray(new JsonObject { ["k"] = "R", ["v"] = 100 }) });
    }

    private static March SendAndArrive(Player lord, MarchType type, Place target)
    {
        // The arrival is handled directly while the clock stands still. The returned march then
        // holds what the handler has set, such as the end of the gathering and its aim.
        var march = Send(lord, type, target);
        march.Handler.OnArrived(march, lord.Tx.Cells.At(target));
        return march;
    }

    private static double HuntDamage(Player lord, Place monster)
    {
        var march = Send(lord, MarchType.Hunt, monster);
        // Must be set between sending and arrival, because the arrival handler does the fighting.
        // A single strike keeps the damage comparable.
        march.Data["strikes"] = 1;
        march.Handler.OnArrived(march, lord.Tx.Cells.At(monster));
        // Damage is the life the monster has lost since CreateCell gave it 1,000,000,000: with
        // 999,999,400 left, the result is 600.
        return 1_000_000_000 - lord.Tx.Cells.At(monster).Data.Long("life");
    }

    private static double HourlyYield(Player lord, string resource)
    {
        var (slotId, building) =
            lord.Buildings.First(building => lord.CurrentBuildingRow(building.Key).Text("effect.p_target") == resource);
        // Lets the building look as if it had been producing for exactly an hour, so the amount
        // waiting in it is the hourly yield.
        building!["start_time"] = lord.Now - 3600;
        // Moves the buffs back by the same hour. A buff that started just now would cover none of
        // the production and seem to have no effect.
        foreach (var (_, buff) in lord.Data["time_buff"].Members())
            buff![0]!["startTime"] = lord.Now - 3600;
        return lord.ProductionOf(slotId).Amount;
    }

    /// <summary>
    /// Returns the key under which the lord holds the first building of this kind, and throws if he
    /// has none.
    /// </summary>
    private static string FindSlot(Player lord, string buildingId) =>
        lord.Buildings.First(building => building.Value.Text("build_id") == buildingId).Key;

    /// <summary>Starts an upgrade and returns how many seconds it takes.</summary>
    private static double StartUpgrade(Player lord) =>
        DurationOf(lord, static action => action.buildingUpgrade(), ("build_idu", "2"), ("queue", "1"));

    /// <summary>Starts to train soldiers and returns how many seconds it takes.</summary>
    private static double StartTraining(Player lord, string soldier, int count)
    {
        var barracks = FindSlot(lord, lord.SoldierRow(soldier).Text("up_need_build"));
        // Raises the building to level 30, so that soldiers of higher grades are not refused
        // because of its level.
        lord.GetBuilding(barracks)["build_lv"] = 30;
        return DurationOf(lord, static action => action.trainSoldier(), ("build_idu", barracks),
            ("soldier_id", soldier), ("num_soldier", $"{count}"));
    }

    /// <summary>
    /// The result is positive when the work costs something: a fall from 5000 to 4200 gives 800.
    /// The seconds that the work returns are dropped, since only the cost matters here.
    /// </summary>
    private static double AmountSpent(Player lord, string resource, Action startWork)
    {
        var oldAmount = lord.GetOwnedAmount(resource);
        startWork();
        return oldAmount - lord.GetOwnedAmount(resource);
    }

    /// <summary>
    /// Only a refusal by the game counts as failure. Other exceptions pass through, so that a real
    /// error is not mistaken for a reached limit.
    /// </summary>
    private static bool Succeeds(Action startWork)
    {
        try
        {
            startWork();
            return true;
        }
        catch (RefusalException)
        {
            return false;
        }
    }

    /// <summary>
    /// Runs an action that starts work, such as an upgrade, and returns how many seconds the work takes.
    /// </summary>
    private static double DurationOf(Player lord, Action<BuildingAction> startWork,
        params (string Key, string Value)[] fields)
    {
        // The action is set up by hand and called directly, without a request, so a refusal
        // reaches the caller as a RefusalException, which Succeeds depends on.
        var action = new BuildingAction();
        var form = new FormCollection(fields.ToDictionary(field => field.Key, field => new StringValues(field.Value)));
        action.Initialize(lord.Tx, new ActionForm(form, new QueryCollection()), lord);
        startWork(action);
        // Training replies keep the end time inside train_data and other work at the top level.
        // Subtracting the current time turns it into a duration.
        return (action.Reply["train_data"] ?? action.Reply).Long("end_time") - lord.Now;
    }
}
