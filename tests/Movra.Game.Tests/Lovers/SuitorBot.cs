using System.Collections;
using Movra.Engine.Widgets;
using static Movra.Game.Tests.City.Bot;

namespace Movra.Game.Tests.Lovers;

/// <summary>
/// Plays the second player of <see cref="FamilyFlowTests"/>, in a client that runs as a process of its own.
/// </summary>
internal static class SuitorBot
{
    public const string Scenario = "suitor", MarriedKnightPrefix = "road marries ";

    private const string SearchScreen = "SearchLoverUI", StoryScreen = "SearchLoverPlotUI", HallScreen = "LoverUI",
        DetailsScreen = "LoverDetailsUI";
    private const string CupGameScreen = "LoverGameUI", VisitScreen = "LoverCallRoomUI", ChildScreen = "LoverChildUI",
        KnightsScreen = "LoverChildMarriageUI";
    private const string GiftScreen = "SelectMarriageItemUI";

    private static LoverController Family => LoverController.Instance;

    public static IEnumerator Play()
    {
        yield return EnterCity();
        yield return FindCompanion();
        yield return CourtCompanion();
        yield return RaiseChild();
        yield return MarryKnight();
        Console.WriteLine(MarriedKnightPrefix + Family.GetKnightChilds(LoverController.MarriedKnights).Single());
    }

    private static IEnumerator FindCompanion()
    {
        yield return WaitForScreen("UIMainUI");
        UIFunctionButton.OpenWindow("B33", null);
        while (!Family.IsMarried("MM2"))
        {
            yield return Tap(SearchScreen, "onceBtn");
            yield return WaitForScreen(StoryScreen);
            while (UIMgr.instance.IsUIActive(StoryScreen))
                yield return Tap(StoryScreen, IsVisible(StoryScreen, "getGirlSp") ? "okBtn" : "anywhere");
        }
        yield return Tap(SearchScreen, "HallBtn");
    }

    private static IEnumerator CourtCompanion()
    {
        yield return Tap(HallScreen, "MM2");
        yield return Tap(DetailsScreen, "giftBtn");
        yield return Tap("LoverGiftUI", "GOLD_RING/btn");
        yield return WaitForScreen("UseItemsUI");
        xWidget<XNumSelectProcessBar>("UseItemsUI", "NumSelectBar").SetNum(2);
        yield return Tap("UseItemsUI", "use");
        yield return Wait.Until(() => Family.RedDress("MM2"));
        yield return Tap("LoverGiftUI", "Close");
        yield return Tap(DetailsScreen, "dressBtn");
        yield return Tap("LoverDressUI", "changeBtn");
        yield return Tap(DetailsScreen, "gameBtn");
        yield return Tap(CupGameScreen, "startBtn");
        yield return Wait.Until(() => xWidget<Button>(CupGameScreen, "cup_1").Enabled);
        yield return Tap(CupGameScreen, "cup_1");
        yield return TakeScreenshot("verdict");
        yield return Wait.Until(() => IsVisible(CupGameScreen, "BtnG"));
        yield return Tap(CupGameScreen, "Close");
        yield return Tap(DetailsScreen, "SetGuard");
        yield return Tap("HeroSelectUI", "btnOK");
        yield return Wait.Until(() => IsVisible(DetailsScreen, "guardBtn"));
        yield return Tap(DetailsScreen, "Close");
    }

    private static IEnumerator RaiseChild()
    {
        yield return Tap(HallScreen, "RandBtn");
        foreach (var widget in (string[])["flower", "nameSp", "goOn"])
        {
            yield return Wait.Until(() => IsVisible(VisitScreen, widget));
            yield return TakeScreenshot(widget);
        }
        yield return Tap(VisitScreen, "anywhere");
        yield return Tap(HallScreen, "SearchBtn");
        yield return Tap(ChildScreen, "GiveNameBtn");
        yield return Tap("StrongestUnionChangeNameUI", "SaveBtn");
        yield return Wait.Until(Family.CheckChildName);
        while (Family.GetChilds()[0] is var child && !LoverController.IsAtLevelLimit(child))
        {
            var (hasLessons, lessonCount) = (Family.HasLessons(child), child.GetInt("TrainNum"));
            yield return Tap(ChildScreen, hasLessons ? "OnceBtn" : "RestoreBtn");
            if (!hasLessons)
                yield return Tap("UseLoverItemUI", "okBtn");
            yield return Wait.Until(() => Family.GetChilds()[0].GetInt("TrainNum") != lessonCount);
        }
        yield return Tap(ChildScreen, "KinghtBtn");
        yield return Tap("LoverChildKnightUI", "anywhere");
    }

    /// <summary>
    /// Offers the player's knight to the whole kingdom and withdraws the offer. Then marries the knight to a candidate
    /// from the list of proposals.
    /// </summary>
    private static IEnumerator MarryKnight()
    {
        yield return Tap(KnightsScreen, "ProposeBtn");
        yield return Tap(GiftScreen, "1/pick");
        yield return Tap(GiftScreen, "okBtn");
        yield return Tap(KnightsScreen, "CancelBtn");
        yield return Tap("OK", () => FindReachablePixel("MessageBox", obj => obj.GetComponent<Button>() != null
            && obj.GetComponentInChildren<Label>()?.Text == Localization.Get("word_ok")));
        yield return Tap(KnightsScreen, "ProposeListBtn");
        yield return Tap("LoverChildProposeListUI", "btn");
        yield return Tap(GiftScreen, "1/pick");
        yield return Tap(GiftScreen, "okBtn");
        yield return Tap("ChildWeddingUI", "anywhere");
        yield return Tap(KnightsScreen, "tab2");
        yield return Tap(KnightsScreen, "WeddingBtn");
        yield return Tap("ChildWeddingBlessingUI", "Close");
        UIChat.Show("");
        yield return WaitForScreen("ChatUI");
        yield return TakeScreenshot("cards");
    }

    private static bool IsVisible(string screen, string name) =>
        UIMgr.instance.GetUI(screen)?.Need(name).ActiveInHierarchy == true;
}
