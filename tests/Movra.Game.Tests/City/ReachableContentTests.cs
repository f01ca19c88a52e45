using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Movra.Engine.Web;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>
/// Checks that a player with plenty of resources can reach all content in the tables: buildings, levels, items, heroes
/// and tasks.
/// </summary>
public sealed partial class ReachableContentTests() : SyncTest("""
    {"user_info":{"score":{"D":2000000000,"W":2000000000,"S":2000000000,"I":2000000000,"R":2000000000,"G":2000000000}}}
    """)
{
    private const string CastleSlot = "1";
    private const string OfferScreen = "CityFunctionBuildingUI", ConstructionScreen = "BuildBuildingInfoUI",
        StarScreen = "BuildingUpgradeStarUI";
    private const string MessageScreen = "AutoHiddenMessageUI", GiftScreen = "CompensationUI";

    private const float FrameSeconds = 0.1f;

    private readonly List<string> _unreached = [];

    /// <summary>The types of buildings that have more than one level, with the rows of their levels.</summary>
    private static IEnumerable<(string Key, JsonTree Row)> UpgradableTypes =>
        ConfigManager.Table("building").SubTrees().Where(static type => type.Row.Count > 1);

    private string UnreachedMessage => "Never reached: " + string.Join(", ", _unreached);

    private static UIUpgradeBuildingInfo? UpgradePage =>
        UIMgr.desktopRoot.GetComponentInChildren<UIUpgradeBuildingInfo>(includeInactive: false);

    private SceneObject Plots => Host.Scenes.Find("City/building")!;

    [Fact]
    public void A_player_can_reach_the_last_row_of_every_table()
    {
        foreach (var purpose in Enum.GetValues<ZubShopController.EUseDiamondTipFlag>())
            ZubShopController.SilenceDiamondTip(purpose);
        ReloadCity();
        while (Upgrade(CastleSlot))
        {
        }
        ConquerIslands();
        // Reloads the city, which shows the conquered islands without an animation for each.
        ReloadCity();
        foreach (var plot in ConfigManager.Table("building_pos").Keys.Where(slot => !IsBuilt(slot)))
        {
            Expect($"a building on {plot}", Construct(plot));
            // Checks that each type of building that is still missing has a free plot, because tasks ask for it.
            foreach (var type in UpgradableTypes.Where(type => !City.CheckBuilding(type.Key)))
                Expect($"a place for {type.Key} beside {plot}", City.FindBuild(type.Key, newBuild: true) != "");
        }
        foreach (var (type, levels) in UpgradableTypes)
        {
            var slot = City.GetBuildIduByIdSortByLv(type);
            while (slot.Length > 0 && Upgrade(slot))
            {
            }
            Expect($"{type} {levels.Keys.Last()}", City.GetBuildLvByIdu(slot) == int.Parse(levels.Keys.Last()));
        }
        DevelopPlayer();
        Assert.True(_unreached.Count == 0, UnreachedMessage);
    }

    private void Expect(string content, bool isReached)
    {
        if (!isReached)
            _unreached.Add(content);
    }

    private void ReloadCity()
    {
        var oldScene = Host.Scenes.Find("City");
        Game.GotoState("City", true, new JsonTree());
        WaitUntil(() => Game.currentState is CtoCityState { isStartOK: true } && Host.Scenes.Find("City") != oldScene
            && Host.Scenes.Find("City/building/1/buildingModel/B1") != null
            && CTOMapDataController.instance is { nextMergeIslandIdu: 0, nextSeparateIslandIdu: 0 }
            && GlobalManager.cameraController.CanExcuteNextAction);
    }

    private bool IsBuilt(string slot) => City.BuildingList!.ContainsKey(slot);

    /// <summary>
    /// Upgrades a building as far as possible. If no upgrade is possible, fulfils a missing condition instead. Returns
    /// false if neither is possible.
    /// </summary>
    private bool Upgrade(string slot)
    {
        WaitUntil(() => UpgradePage is null);
        ZubCityController.ShowBuildUpgradePanel(slot);
        WaitUntil(() => UpgradePage?.IsInitOver() == true);
        var page = UpgradePage!;
        var conditionPanel = page.Object.Need<XBuildingPublicInfo>();
        var oldLevel = City.GetBuildLvByIdu(slot);
        while (IsShown(page, "SpeedDiamondBtn") && conditionPanel.canDiamondSpeedUp)
        {
            var level = City.GetBuildLvByIdu(slot);
            Press(page, "SpeedDiamondBtn");
            WaitUntil(() => City.GetBuildLvByIdu(slot) > level || IsOpen(StarScreen));
            if (!IsOpen(StarScreen))
                continue;
            Press(WaitForScreen(StarScreen), "btn");
            WaitUntil(() => !IsOpen(StarScreen));
        }
        if (City.GetBuildLvByIdu(slot) > oldLevel)
        {
            page.CloseUI();
            return true;
        }
        if (IsShown(page, "StarBtn"))
            return FollowButton(page, "StarBtn");
        if (IsShown(page, "SpeedDiamondBtn"))
        {
            Press(page, "SpeedDiamondBtn");
            return FollowButton(page, $"List/{conditionPanel.redIndex}/AddResBtn");
        }
        page.CloseUI();
        return false;
    }

    /// <summary>Taps a button that leads to a plot, and upgrades the building there or constructs one.</summary>
    private bool FollowButton(XUI page, string buttonName)
    {
        // Closes the gifts for a new castle level, because their screen would remove the arrow that points to the plot.
        Host.Run(0.5f, FrameSeconds);
        while (IsOpen(GiftScreen))
        {
            UIMgr.instance.CloseUI(GiftScreen);
            Host.Run(0.5f, FrameSeconds);
        }
        ArrowManager.RemoveArrow();
        Press(page, buttonName);
        WaitUntil(() => ArrowManager.arrowObj?.Need<ArrowGuidePre>().arrowPos is { } arrowPosition
            && arrowPosition != Vector3.Zero,
            $"{buttonName} leads nowhere");
        // Waits while the camera moves to the plot.
        Host.Run(0.5f, FrameSeconds);
        var arrowPosition = ArrowManager.arrowObj!.Need<ArrowGuidePre>().arrowPos;
        var slot = Plots.Children.MinBy(plot => Vector3.Distance(
            arrowPosition, ArrowManager.GetUIPosition(plot,
                plot.Find("pos_city_menu")?.Transform.LocalPosition ?? Vector3.Zero)))!.Name;
        return IsBuilt(slot) ? Upgrade(slot) : Construct(slot);
    }

    /// <summary>
    /// Constructs the first building that is offered for a plot and can be built. Returns false if there is none.
    /// </summary>
    private bool Construct(string slot)
    {
        for (var cardIndex = 0;; cardIndex++)
        {
            UIMgr.instance.CloseUI(MessageScreen);
            WaitUntil(() => !IsOpen(MessageScreen));
            Plots.Need(slot).Need<SceneItem>().OnClick();
            WaitUntil(() => IsOpen(OfferScreen) || IsOpen(ConstructionScreen) || IsOpen(MessageScreen));
            if (IsOpen(OfferScreen))
            {
                var (offerPage, cards) =
                    (WaitForScreen(OfferScreen), WaitForScreen(OfferScreen).xWidget<XList>("list"));
                if (cardIndex >= cards.count)
                {
                    offerPage.CloseUI();
                    return false;
                }
                if (cardIndex > 0)
                    PointerEvents.Current.ClickOn(cards[cardIndex].Object.Need("button"));
                Press(offerPage, "buildBtn");
            }
            else if (cardIndex > 0 || IsOpen(MessageScreen))
            {
                return false;
            }
            var page = WaitForScreen(ConstructionScreen);
            if (page.Object.Need<XBuildingPublicInfo>().canDiamondSpeedUp)
            {
                Press(page, "SpeedDiamondBtn");
                WaitUntil(() => IsBuilt(slot) && !IsOpen(ConstructionScreen));
                return true;
            }
            page.CloseUI();
        }
    }

    /// <summary>Conquers every island that the player may fight for.</summary>
    private void ConquerIslands()
    {
        var conquest = Player.GetCTOController();
        while (conquest.CheckLevel())
        {
            var level = conquest.CurLevel;
            conquest.ReqLevelPass(level, true);
            WaitUntil(() => conquest.IsPass(level));
        }
    }

    private XUI WaitForScreen(string screen)
    {
        WaitUntil(() => UIMgr.instance.GetUI(screen) is { } shown && shown.Need<XUI>().IsInitOver());
        return UIMgr.instance.GetUI(screen)!.Need<XUI>();
    }

    /// <summary>
    /// Runs the game until a condition is met. Frames are longer while no reply is pending, to save time.
    /// </summary>
    private void WaitUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string description = "")
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < 30, $"Timed out waiting until {description}. {UnreachedMessage}");
            if (GlobalManager.requestMgr.isBusy)
                WebService.Current.WaitForActivity();
            Host.RunFrame(GlobalManager.requestMgr.isBusy ? 0.001f : FrameSeconds);
        }
    }

    private static bool IsShown(XUI page, string partName) => page.xSubObject(partName).ActiveInHierarchy;

    private static void Press(XUI page, string buttonName)
    {
        Assert.True(IsShown(page, buttonName), $"{page.uiName} hides {buttonName}");
        PointerEvents.Current.ClickOn(page.xSubObject(buttonName));
    }
}
