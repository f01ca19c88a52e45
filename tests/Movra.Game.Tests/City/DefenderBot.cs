/*
 * Plays a fixed sequence of taps in the game's screens and prints what it sees. Play first trains
 * and upgrades soldiers, then heals, revives and builds traps, and after that prints the army and
 * the castle's position. It ends by opening the watchtower's warning and printing the attacker's
 * name. DefenderTests reads these lines by their prefixes, and its expected numbers follow from
 * the counts chosen here, so both have to change together.
 */
using System.Collections;
using Movra.Engine.Widgets;
using static Movra.Game.Tests.City.Bot;

namespace Movra.Game.Tests.City;

/// <summary>Plays the defender of <see cref="DefenderTests"/> in a second client program.</summary>
internal static class DefenderBot
{
    /// <summary>
    /// DefenderTests uses these constants to start the bot and to find its lines. The values follow
    /// the prefix, separated by spaces where there are several.
    /// </summary>
    public const string Scenario = "defender", TrainingTimesPrefix = "road trains in ", ArmyCountsPrefix = "road has ",
        CastlePositionPrefix = "road lives at ",
        AttackerNamePrefix = "road sees ";

    private const string TrainingScreen = "TrainingSoldierUI", ResearchScreen = "TechnologyTechItemUI",
        PriceScreen = "BuyItemMessageBox";

    private static ZubCityController City => GlobalManager.main_actor!.GetZubCityController();

    private static PropController Properties => GlobalManager.main_actor!.GetPropController();

    public static IEnumerator Play()
    {
        yield return EnterCity();
        yield return Tap("UIMainUI", "close_JoinUnion_btn");
        yield return TrainSoldiers();
        yield return HealAndBuildTraps();
        // Printed after both routines, so that the counts include the trained, upgraded, healed
        // and revived soldiers and the new traps.
        Console.WriteLine(
            $"{ArmyCountsPrefix}{City.GetSoldierCurNum("S1")} {City.GetSoldierCurNum("S6")} {City.GetTrapnum("T1")}");
        // The test sends its march once it has read this line, so the warning tapped below can't
        // appear before it.
        Console.WriteLine($"{CastlePositionPrefix}{Properties.GetInt("lord.x")} {Properties.GetInt("lord.y")}");
        yield return Tap("UIMainUI", "Dijunlaixi");
        yield return Tap("WatchTowerWarningUI", "ViewBtn");
        yield return WaitForScreen("WatchTowerFunctionUI");
        yield return TakeScreenshot("foe");
        Console.WriteLine(AttackerNamePrefix + xWidget<Label>("WatchTowerFunctionUI", "EnemyName").Text);
    }

    private static IEnumerator TrainSoldiers()
    {
        yield return OpenTraining();
        // Keeps the time shown before the research, to print it next to the shorter one after it.
        var oldTrainingTime = xWidget<Label>(TrainingScreen, "realTime").Text;
        yield return Tap(TrainingScreen, "Close");
        yield return OpenFromMenu(City.GetBuildIduById(EnumBuildName.Institute), "Institute_9");
        yield return Tap("InstituteTechUI", "list/0");
        yield return Tap("TechnologyTechUI", "DRILL");
        yield return Tap(ResearchScreen, "SpeedDiamondBtn");
        yield return Tap(PriceScreen, "btn");
        // The second training time depends on this level, so the screen must not be read before
        // the client knows it.
        yield return Wait.Until(() => City.techView?.GetInt("DRILL") == 1);
        yield return Tap(ResearchScreen, "Close");
        yield return Tap("TechnologyTechUI", "Close");

        yield return OpenTraining();
        Console.WriteLine($"{TrainingTimesPrefix}{oldTrainingTime} {xWidget<Label>(TrainingScreen, "realTime").Text}");
        yield return Tap(TrainingScreen, "TrainingBtn");
        // The screen goes away without a tap on its close button when the training starts. It is
        // then opened again to speed the training up.
        yield return Wait.Until(() => !UIMgr.instance.IsUIActive(TrainingScreen));
        yield return OpenFromMenu("41", "word_training");
        yield return Tap(TrainingScreen, "ItemSpeedBtn");
        yield return Tap("UseSpeedItemUI", "UseBtn");
        yield return Tap("UseSpeedItemsUI", "use");
        yield return Tap(TrainingScreen, "FinishBtn");
        yield return Tap(TrainingScreen, "S1/Root");
        yield return Tap(TrainingScreen, "S1/upgrade_btn");
        // Turns 10 of the S1 soldiers into the next kind, which lowers one printed count and
        // raises the other.
        yield return ChooseCount("SoldierUpgradeUI", 10);
        yield return Tap("SoldierUpgradeUI", "SpeedUpgradeBtn");
        yield return Tap("SoldierUpgradeUI", "Close");
        yield return Tap(TrainingScreen, "Close");
    }

    private static IEnumerator HealAndBuildTraps()
    {
        yield return OpenFromMenu(City.GetBuildIduById(EnumBuildName.Hospital), "hospital_treatment");
        yield return Tap("HospitalCureSoldierUI", "SpeedTreatBtn");
        yield return Tap("HospitalCureSoldierUI", "CloseBtn");
        yield return OpenFromMenu(ZubChurchController.Slot, "word_Revive");
        yield return Tap("ChurchRevivalSoldierUI", "ReviveBtn");
        yield return Tap("ChurchRevivalSoldierUI", "Close");
        yield return OpenFromMenu("2", "Maincity_68");
        yield return Tap("CityDefenseWallUI", "trap_workshop");
        yield return Tap("TrapWorkShop1UI", "T1");
        yield return ChooseCount("TrapWorkShopUI", 12);
        yield return Tap("TrapWorkShopUI", "SpeedTrainingBtn");
        yield return Tap(PriceScreen, "btn");
        // Waits for the traps to arrive, because Play prints their number soon afterwards.
        yield return Wait.Until(() => City.GetTrapnum("T1") > 0);
        yield return Tap("TrapWorkShop1UI", "Close");
        yield return Tap("CityDefenseWallUI", "Close");
    }

    /// <summary>
    /// Selects 30 soldiers on each call, so that the times before and after the research are
    /// comparable.
    /// </summary>
    private static IEnumerator OpenTraining()
    {
        yield return OpenFromMenu("41", "word_training");
        yield return ChooseCount(TrainingScreen, 30);
    }

    private static IEnumerator ChooseCount(string screen, int count)
    {
        yield return WaitForScreen(screen);
        xWidget<XNumSelectProcessBar>(screen, "NumSelectBar").SetNum(count);
    }
}
