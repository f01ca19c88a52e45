using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Movra.Engine.Web;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>
/// A lord with endless goods takes whatever the client offers him, the first thing first. What a table holds and he
/// never gets is out of reach for everybody.
/// </summary>
public sealed partial class ReachableContentTests() : SyncTest("""
    {"user_info":{"score":{"D":2000000000,"W":2000000000,"S":2000000000,"I":2000000000,"R":2000000000,"G":2000000000}}}
    """)
{
    private const string Castle = "1";
    private const string Choice = "CityFunctionBuildingUI", Site = "BuildBuildingInfoUI",
        Star = "BuildingUpgradeStarUI";
    private const string Message = "AutoHiddenMessageUI", Gift = "CompensationUI";

    private const float Step = 0.1f;

    private readonly List<string> _missed = [];

    /// <summary>The buildings that can be raised.</summary>
    private static IEnumerable<(string Key, JsonTree Row)> Types =>
        ConfigManager.Table("building").SubTrees().Where(static type => type.Row.Count > 1);

    private string Missed => "He never got " + string.Join(", ", _missed);

    private static UIUpgradeBuildingInfo? Page =>
        UIMgr.desktopRoot.GetComponentInChildren<UIUpgradeBuildingInfo>(includeInactive: false);

    private SceneObject Plots => Host.Scenes.Find("City/building")!;

    [Fact]
    public void He_gets_the_last_row_of_every_table()
    {
        foreach (var purpose in Enum.GetValues<ZubShopController.EUseDiamondTipFlag>())
            ZubShopController.SilenceDiamondTip(purpose);
        EnterCityAnew();
        while (Raise(Castle))
        {
        }
        Conquer();
        // All islands join the city at once.
        EnterCityAnew();
        foreach (var plot in ConfigManager.Table("building_pos").Keys.Where(slot => !IsBuilt(slot)))
        {
            Expect($"a building on {plot}", Build(plot));
            // Whatever he has put where, a task for the others finds a place.
            foreach (var type in Types.Where(type => !City.CheckBuilding(type.Key)))
                Expect($"a place for {type.Key} beside {plot}", City.FindBuild(type.Key, newBuild: true) != "");
        }
        foreach (var (type, levels) in Types)
        {
            var slot = City.GetBuildIduByIdSortByLv(type);
            while (slot.Length > 0 && Raise(slot))
            {
            }
            Expect($"{type} {levels.Keys.Last()}", City.GetBuildLvByIdu(slot) == int.Parse(levels.Keys.Last()));
        }
        Grow();
        Assert.True(_missed.Count == 0, Missed);
    }

    private void Expect(string what, bool hasIt)
    {
        if (!hasIt)
            _missed.Add(what);
    }

    private void EnterCityAnew()
    {
        var before = Host.Scenes.Find("City");
        Game.GotoState("City", true, new JsonTree());
        Await(() => Game.currentState is CtoCityState { isStartOK: true } && Host.Scenes.Find("City") != before
            && Host.Scenes.Find("City/building/1/buildingModel/B1") != null
            && CTOMapDataController.instance is { nextMergeIslandIdu: 0, nextSeparateIslandIdu: 0 }
            && GlobalManager.cameraController.CanExcuteNextAction);
    }

    private bool IsBuilt(string slot) => City.BuildingList!.ContainsKey(slot);

    /// <summary>
    /// Takes what a building's page offers, or first what it leads to; false when it has nothing more to offer.
    /// </summary>
    private bool Raise(string slot)
    {
        Await(() => Page is null);
        ZubCityController.ShowBuildUpgradePanel(slot);
        Await(() => Page?.IsInitOver() == true);
        var page = Page!;
        var conditions = page.Object.Need<XBuildingPublicInfo>();
        var first = City.GetBuildLvByIdu(slot);
        while (IsShown(page, "SpeedDiamondBtn") && conditions.canDiamondSpeedUp)
        {
            var level = City.GetBuildLvByIdu(slot);
            Press(page, "SpeedDiamondBtn");
            Await(() => City.GetBuildLvByIdu(slot) > level || IsOpen(Star));
            if (!IsOpen(Star))
                continue;
            Press(Open(Star), "btn");
            Await(() => !IsOpen(Star));
        }
        if (City.GetBuildLvByIdu(slot) > first)
        {
            page.CloseUI();
            return true;
        }
        if (IsShown(page, "StarBtn"))
            return Follow(page, "StarBtn");
        if (IsShown(page, "SpeedDiamondBtn"))
        {
            Press(page, "SpeedDiamondBtn");
            return Follow(page, $"List/{conditions.redIndex}/AddResBtn");
        }
        page.CloseUI();
        return false;
    }

    /// <summary>Goes where a button leads, and does what is offered there.</summary>
    private bool Follow(XUI page, string button)
    {
        // What a new castle level brings is presented in a moment, and would take the arrow away.
        Host.Run(0.5f, Step);
        while (IsOpen(Gift))
        {
            UIMgr.instance.CloseUI(Gift);
            Host.Run(0.5f, Step);
        }
        ArrowManager.RemoveArrow();
        Press(page, button);
        Await(() => ArrowManager.arrowObj?.Need<ArrowGuidePre>().arrowPos is { } spot && spot != Vector3.Zero,
            $"{button} leads nowhere");
        // The view is on its way there.
        Host.Run(0.5f, Step);
        var spot = ArrowManager.arrowObj!.Need<ArrowGuidePre>().arrowPos;
        var slot = Plots.Children.MinBy(plot => Vector3.Distance(
            spot, ArrowManager.SpotOf(plot,
                plot.Find("pos_city_menu")?.Transform.LocalPosition ?? Vector3.Zero)))!.Name;
        return IsBuilt(slot) ? Raise(slot) : Build(slot);
    }

    /// <summary>
    /// Builds the first thing that is proposed for a plot and can be built; false when there is none.
    /// </summary>
    private bool Build(string slot)
    {
        for (var card = 0;; card++)
        {
            UIMgr.instance.CloseUI(Message);
            Await(() => !IsOpen(Message));
            Plots.Need(slot).Need<SceneItem>().OnClick();
            Await(() => IsOpen(Choice) || IsOpen(Site) || IsOpen(Message));
            if (IsOpen(Choice))
            {
                var (choice, cards) = (Open(Choice), Open(Choice).xWidget<XList>("list"));
                if (card >= cards.count)
                {
                    choice.CloseUI();
                    return false;
                }
                if (card > 0)
                    PointerEvents.Current.ClickOn(cards[card].Object.Need("button"));
                Press(choice, "buildBtn");
            }
            else if (card > 0 || IsOpen(Message))
            {
                return false;
            }
            var page = Open(Site);
            if (page.Object.Need<XBuildingPublicInfo>().canDiamondSpeedUp)
            {
                Press(page, "SpeedDiamondBtn");
                Await(() => IsBuilt(slot) && !IsOpen(Site));
                return true;
            }
            page.CloseUI();
        }
    }

    /// <summary>Wins every island that he may fight for.</summary>
    private void Conquer()
    {
        var conquest = Player.GetCTOController();
        while (conquest.CheckLevel())
        {
            var level = conquest.CurLevel;
            conquest.ReqLevelPass(level, true);
            Await(() => conquest.IsPass(level));
        }
    }

    private XUI Open(string screen)
    {
        Await(() => UIMgr.instance.GetUI(screen) is { } shown && shown.Need<XUI>().IsInitOver());
        return UIMgr.instance.GetUI(screen)!.Need<XUI>();
    }

    /// <summary>He doesn't watch: what moves without asking the server is soon there.</summary>
    private void Await(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < 30, $"He waits in vain: {what}. {Missed}");
            if (GlobalManager.requestMgr.isBusy)
                WebService.Current.WaitForActivity();
            Host.RunFrame(GlobalManager.requestMgr.isBusy ? 0.001f : Step);
        }
    }

    private static bool IsShown(XUI page, string part) => page.xSubObject(part).ActiveInHierarchy;

    private static void Press(XUI page, string button)
    {
        Assert.True(IsShown(page, button), $"{page.uiName} hides {button}");
        PointerEvents.Current.ClickOn(page.xSubObject(button));
    }
}
