using System.Collections;
using Movra.Engine.Widgets;
using static Movra.Game.Tests.City.Bot;

namespace Movra.Game.Tests.City;

/// <summary>The player of <see cref="DefenderTests"/>, within the real program.</summary>
internal static class DefenderBot
{
    public const string Stage = "defender", Times = "road trains in ", Army = "road has ", Home = "road lives at ",
        Foe = "road sees ";

    private const string Training = "TrainingSoldierUI", Study = "TechnologyTechItemUI", Price = "BuyItemMessageBox";

    private static ZubCityController City => GlobalManager.main_actor!.GetZubCityController();

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    public static IEnumerator Play()
    {
        yield return Enter();
        yield return Tap("UIMainUI", "close_JoinUnion_btn");
        yield return Train();
        yield return Mend();
        Console.WriteLine($"{Army}{City.GetSoldierCurNum("S1")} {City.GetSoldierCurNum("S6")} {City.GetTrapnum("T1")}");
        Console.WriteLine($"{Home}{Store.GetInt("lord.x")} {Store.GetInt("lord.y")}");
        yield return Tap("UIMainUI", "Dijunlaixi");
        yield return Tap("WatchTowerWarningUI", "ViewBtn");
        yield return WaitForScreen("WatchTowerFunctionUI");
        yield return TakeScreenshot("foe");
        Console.WriteLine(Foe + xWidget<Label>("WatchTowerFunctionUI", "EnemyName").Text);
    }

    private static IEnumerator Train()
    {
        yield return OpenTraining();
        var before = xWidget<Label>(Training, "realTime").Text;
        yield return Tap(Training, "Close");
        yield return Visit(City.GetBuildIduById(EnumBuildName.Institute), "Institute_9");
        yield return Tap("InstituteTechUI", "list/0");
        yield return Tap("TechnologyTechUI", "DRILL");
        yield return Tap(Study, "SpeedDiamondBtn");
        yield return Tap(Price, "btn");
        yield return Wait.Until(() => City.techView?.GetInt("DRILL") == 1);
        yield return Tap(Study, "Close");
        yield return Tap("TechnologyTechUI", "Close");

        yield return OpenTraining();
        Console.WriteLine($"{Times}{before} {xWidget<Label>(Training, "realTime").Text}");
        yield return Tap(Training, "TrainingBtn");
        yield return Wait.Until(() => !UIMgr.instance.IsUIActive(Training));
        yield return Visit("41", "word_training");
        yield return Tap(Training, "ItemSpeedBtn");
        yield return Tap("UseSpeedItemUI", "UseBtn");
        yield return Tap("UseSpeedItemsUI", "use");
        yield return Tap(Training, "FinishBtn");
        yield return Tap(Training, "S1/Root");
        yield return Tap(Training, "S1/upgrade_btn");
        yield return Choose("SoldierUpgradeUI", 10);
        yield return Tap("SoldierUpgradeUI", "SpeedUpgradeBtn");
        yield return Tap("SoldierUpgradeUI", "Close");
        yield return Tap(Training, "Close");
    }

    private static IEnumerator Mend()
    {
        yield return Visit(City.GetBuildIduById(EnumBuildName.Hospital), "hospital_treatment");
        yield return Tap("HospitalCureSoldierUI", "SpeedTreatBtn");
        yield return Tap("HospitalCureSoldierUI", "CloseBtn");
        yield return Visit(ZubChurchController.Slot, "word_Revive");
        yield return Tap("ChurchRevivalSoldierUI", "ReviveBtn");
        yield return Tap("ChurchRevivalSoldierUI", "Close");
        yield return Visit("2", "Maincity_68");
        yield return Tap("CityDefenseWallUI", "trap_workshop");
        yield return Tap("TrapWorkShop1UI", "T1");
        yield return Choose("TrapWorkShopUI", 12);
        yield return Tap("TrapWorkShopUI", "SpeedTrainingBtn");
        yield return Tap(Price, "btn");
        yield return Wait.Until(() => City.GetTrapnum("T1") > 0);
        yield return Tap("TrapWorkShop1UI", "Close");
        yield return Tap("CityDefenseWallUI", "Close");
    }

    private static IEnumerator OpenTraining()
    {
        yield return Visit("41", "word_training");
        yield return Choose(Training, 30);
    }

    private static IEnumerator Choose(string screen, int count)
    {
        yield return WaitForScreen(screen);
        xWidget<XNumSelectProcessBar>(screen, "NumSelectBar").SetNum(count);
    }
}
