using System.Collections;
using Movra.Engine.Widgets;
using static Movra.Game.Tests.City.Bot;

namespace Movra.Game.Tests.Lovers;

/// <summary>Plays the other lord of <see cref="FamilyFlowTests"/> in the real program.</summary>
internal static class SuitorBot
{
    public const string Stage = "suitor", Married = "road marries ";

    private const string Street = "SearchLoverUI", Story = "SearchLoverPlotUI", Hall = "LoverUI",
        Page = "LoverDetailsUI";
    private const string Cups = "LoverGameUI", Room = "LoverCallRoomUI", Nursery = "LoverChildUI",
        Knights = "LoverChildMarriageUI";
    private const string Gift = "SelectMarriageItemUI";

    private static LoverController Family => LoverController.Instance;

    public static IEnumerator Play()
    {
        yield return EnterCity();
        yield return FindCompanion();
        yield return CourtCompanion();
        yield return RaiseChild();
        yield return MarryKnight();
        Console.WriteLine(Married + Family.GetKnightChilds(LoverController.MarriedKnights).Single());
    }

    private static IEnumerator FindCompanion()
    {
        yield return WaitForScreen("UIMainUI");
        UIFunctionButton.OpenWindow("B33", null);
        while (!Family.IsMarried("MM2"))
        {
            yield return Tap(Street, "onceBtn");
            yield return WaitForScreen(Story);
            while (UIMgr.instance.IsUIActive(Story))
                yield return Tap(Story, IsVisible(Story, "getGirlSp") ? "okBtn" : "anywhere");
        }
        yield return Tap(Street, "HallBtn");
    }

    private static IEnumerator CourtCompanion()
    {
        yield return Tap(Hall, "MM2");
        yield return Tap(Page, "giftBtn");
        yield return Tap("LoverGiftUI", "GOLD_RING/btn");
        yield return WaitForScreen("UseItemsUI");
        xWidget<XNumSelectProcessBar>("UseItemsUI", "NumSelectBar").SetNum(2);
        yield return Tap("UseItemsUI", "use");
        yield return Wait.Until(() => Family.RedDress("MM2"));
        yield return Tap("LoverGiftUI", "Close");
        yield return Tap(Page, "dressBtn");
        yield return Tap("LoverDressUI", "changeBtn");
        yield return Tap(Page, "gameBtn");
        yield return Tap(Cups, "startBtn");
        yield return Wait.Until(() => xWidget<Button>(Cups, "cup_1").Enabled);
        yield return Tap(Cups, "cup_1");
        yield return TakeScreenshot("verdict");
        yield return Wait.Until(() => IsVisible(Cups, "BtnG"));
        yield return Tap(Cups, "Close");
        yield return Tap(Page, "SetGuard");
        yield return Tap("HeroSelectUI", "btnOK");
        yield return Wait.Until(() => IsVisible(Page, "guardBtn"));
        yield return Tap(Page, "Close");
    }

    private static IEnumerator RaiseChild()
    {
        yield return Tap(Hall, "RandBtn");
        foreach (var moment in (string[])["flower", "nameSp", "goOn"])
        {
            yield return Wait.Until(() => IsVisible(Room, moment));
            yield return TakeScreenshot(moment);
        }
        yield return Tap(Room, "anywhere");
        yield return Tap(Hall, "SearchBtn");
        yield return Tap(Nursery, "GiveNameBtn");
        yield return Tap("StrongestUnionChangeNameUI", "SaveBtn");
        yield return Wait.Until(Family.CheckChildName);
        while (Family.GetChilds()[0] is var child && !LoverController.IsAtLimit(child))
        {
            var (hasLessons, count) = (Family.HasLessons(child), child.GetInt("TrainNum"));
            yield return Tap(Nursery, hasLessons ? "OnceBtn" : "RestoreBtn");
            if (!hasLessons)
                yield return Tap("UseLoverItemUI", "okBtn");
            yield return Wait.Until(() => Family.GetChilds()[0].GetInt("TrainNum") != count);
        }
        yield return Tap(Nursery, "KinghtBtn");
        yield return Tap("LoverChildKnightUI", "anywhere");
    }

    /// <summary>
    /// Proposes to the whole kingdom, withdraws that, and then marries the knight to one from the list.
    /// </summary>
    private static IEnumerator MarryKnight()
    {
        yield return Tap(Knights, "ProposeBtn");
        yield return Tap(Gift, "1/pick");
        yield return Tap(Gift, "okBtn");
        yield return Tap(Knights, "CancelBtn");
        yield return Tap("OK", () => Reachable("MessageBox", found => found.GetComponent<Button>() != null
            && found.GetComponentInChildren<Label>()?.Text == Localization.Get("word_ok")));
        yield return Tap(Knights, "ProposeListBtn");
        yield return Tap("LoverChildProposeListUI", "btn");
        yield return Tap(Gift, "1/pick");
        yield return Tap(Gift, "okBtn");
        yield return Tap("ChildWeddingUI", "anywhere");
        yield return Tap(Knights, "tab2");
        yield return Tap(Knights, "WeddingBtn");
        yield return Tap("ChildWeddingBlessingUI", "Close");
        UIChat.Show("");
        yield return WaitForScreen("ChatUI");
        yield return TakeScreenshot("cards");
    }

    private static bool IsVisible(string screen, string name) =>
        UIMgr.instance.GetUI(screen)?.Need(name).ActiveInHierarchy == true;
}
