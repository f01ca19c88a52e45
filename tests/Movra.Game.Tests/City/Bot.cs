using System.Collections;
using System.Diagnostics;
using System.Numerics;
using System.Text.RegularExpressions;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>
/// Plays the game in the client program for <see cref="PlaythroughTests"/>, by tapping buttons and buildings. The
/// program prints the player's state when the city opens and at the end of the scenario.
/// </summary>
internal static class Bot
{
    public const string ScenarioVariable = "MOVRA_ROAD";

    /// <summary>
    /// The prefixes of the lines with the player's state. Every line that a bot prints begins with "road".
    /// </summary>
    public const string StartMark = "road came: ", EndMark = "road done: ";

    private const string MainScreen = "UIMainUI";

    /// <summary>
    /// Points to tap on a building, relative to its position. The bot uses the first that no sign covers.
    /// </summary>
    private static readonly Vector3[] s_tapOffsets = [Vector3.UnitY, new(0.8f, 0.4f, -0.4f), new(-0.8f, 0.4f, -0.4f)];

    /// <summary>Screens that open by themselves at unpredictable moments. The bot closes them.</summary>
    private static readonly string[] s_popups = ["LordLevelUpUI", "LoginShowVipUI", UIWelfareActivity.Screen];

    private static int s_screenshotCount;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubCityController City => Player.GetZubCityController();

    /// <summary>Returns the settings that start the client program with a bot that plays the given scenario.</summary>
    public static ProcessStartInfo CreateStartInfo(string scenario, params string[] arguments) =>
        new(Path.Combine(AppContext.BaseDirectory, "movra"), arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["DOTNET_STARTUP_HOOKS"] = typeof(Bot).Assembly.Location, [ScenarioVariable] = scenario },
        };

    /// <summary>Fails if the program's output contains an error.</summary>
    public static void AssertNoErrors(string output) =>
        Assert.False(Regex.IsMatch(output, "(?m)^(Error|Exception|Unhandled)"), output);

    public static IEnumerator EnterCity()
    {
        // Replaces the tutorial's tables with empty ones, so that no tutorial runs.
        var files = new MemorySource();
        files.Add("config/guide_3d.json", "{}");
        files.Add("config/guide_3d_1.json", "{}");
        files.Add("config/guide_weak3D.json", "{}");
        AssetStore.Current.Mount(files);
        while (GlobalManager.instance.currentState is not CtoCityState { isStartOK: true })
            yield return FindPixel("PlatformLoginUI", "enter_game") is null
                ? null
                : Tap("PlatformLoginUI", "enter_game");
    }

    public static IEnumerator Play(string scenario)
    {
        yield return EnterCity();
        Console.WriteLine(StartMark + GetPlayerState());
        if (scenario != "look")
            yield return scenario switch { "begin" => StartUpgrades(), "buy" => BuyDiamonds(), "collect" =>
                WaitForDiamonds(), _ => FinishUpgrade() };
        yield return TakeScreenshot("end");
        Console.WriteLine(EndMark + GetPlayerState());
    }

    private static IEnumerator StartUpgrades()
    {
        yield return UpgradeBuilding("1", "CastleBuildingInfoUI");
        yield return Tap(MainScreen, "Btn_Queue_Cell");
        yield return Wait.Until(() => City.castleLevel == 2);
        yield return Tap(MainScreen, "task");
        yield return Wait.Until(() => Player.GetTaskController().m_curTask?.m_id == "GD_401");
        yield return UpgradeBuilding("2", "CastleWallBuildingInfoUI");
        yield return Tap(MainScreen, "Btn_Queue_Cell");
        yield return Wait.Until(() => City.GetBuildLvByIdu("2") == 2);
        yield return UpgradeBuilding("1", "CastleBuildingInfoUI");
        yield return Tap("CompensationUI", "Get");
    }

    private static IEnumerator FinishUpgrade()
    {
        yield return Tap(MainScreen, "Btn_Queue_Cell");
        yield return Tap("UseSpeedItemUI", "UseBtn");
        yield return Tap("UseSpeedItemsUI", "use");
        yield return Wait.Until(() => City.castleLevel == 3 && !UIMgr.instance.IsUIActive("UseSpeedItemUI"));

        var resourcesBefore = Player.GetPropController().GetSubJsonTree("user_info.score")!.ToString();
        yield return Tap(MainScreen, "PACK");
        yield return Tap("PacketUI", "resource");
        yield return Tap("first item",
            () => FindReachablePixel("PacketUI", candidate =>
                candidate.GetComponent<XZubViewBox>() is { m_itemId: "RES_W1" }));
        yield return Tap("PacketUI", "tip_useBtn");
        yield return Tap("UseItemsUI", "use");
        yield return Wait.Until(() => City.SelfRes.ToString() != resourcesBefore);
        yield return Tap("PacketUI", "Close");
        // Waits until the building has left the construction queue, up to a second after it is finished.
        yield return Wait.Until(() => City.TryGetBuildOnUpgradeQueenData("1") is null);
    }

    /// <summary>Confirms a purchase of diamonds. The test kills the program right afterwards.</summary>
    private static IEnumerator BuyDiamonds()
    {
        yield return Tap(MainScreen, "TopArea/Resources/D/BtnAdd");
        yield return Tap("StoredValueNewUI", "ButtomInfo/BuyBtn");
        yield return WaitForScreen("PlayMoneyUI");
        yield return Wait.Seconds(0.5f);
        yield return Tap("PlayMoneyUI", "BuyBtn");
    }

    private static IEnumerator WaitForDiamonds()
    {
        yield return Wait.Until(() => Player.Need<PlayerLocalStorageController>().GetInt("order_count") == 0);
        yield return Wait.Seconds(1);
    }

    /// <summary>Taps a building in the scene and starts its upgrade.</summary>
    public static IEnumerator UpgradeBuilding(string slot, string screen)
    {
        yield return OpenFromMenu(slot, "word_upgrade");
        // Waits until the conditions are met: the builder can seem busy for another second after he has finished.
        yield return Tap("UpgradeBtn", () =>
            UIMgr.instance.GetUI(screen)?.Need<XBuildingPublicInfo>().redIndex == -1
                ? FindPixel(screen, "UpgradeBtn")
                : null);
        yield return Wait.Until(() => City.BuildingIsInQueue(slot));
    }

    /// <summary>Taps a building in the scene, then the entry of its menu that shows the given text.</summary>
    public static IEnumerator OpenFromMenu(string slot, string textKey)
    {
        var hasArrived = false;
        ZhuChengCityController.MoveToBuildIdu(slot, () => hasArrived = true);
        yield return Wait.Until(() => hasArrived);
        var building = City.cityRoot!.Need("building/" + slot);
        yield return Tap("building " + slot, () => s_tapOffsets
            .Select(offset => GetReachablePixel(building, GlobalManager.mainCamera!, offset))
            .FirstOrDefault(pixel => pixel is not null));
        yield return Tap(textKey, () => FindReachablePixel(UICityMenu.Screen,
            candidate => candidate.Find("btn_name")?.Need<Label>().Text == Localization.Get(textKey)));
    }

    public static IEnumerator Tap(string screen, string name) => Tap(name, () => FindPixel(screen, name));

    /// <summary>
    /// Waits until an object can be tapped, and taps it until the game accepts the tap. The game ignores taps while it
    /// waits for a reply.
    /// </summary>
    public static IEnumerator Tap(string name, Func<Vector2?> findPixel)
    {
        var deadline = Time.RealNow + 100;
        Console.WriteLine("road looks for " + name);
        while (findPixel() is null)
            yield return ClosePopups();
        yield return TakeScreenshot(name);
        var isReceived = false;
        PointerEvents.Current.Clicked += OnClicked;
        while (!isReceived)
        {
            // Waits before tapping the same pixel again, because buttons with a price ignore the second tap of a double
            // click.
            if (findPixel() is { } nextPixel
                && Vector2.Distance(nextPixel, PointerEvents.Current.Pointer.Position)
                    <= PointerEvents.Current.ClickThreshold)
                yield return Wait.RealSeconds(0.6f);
            Vector2? pixel;
            while ((pixel = findPixel()) is null)
                yield return ClosePopups();
            PointerEvents.Current.Click(pixel.Value);
            yield return null;
        }
        PointerEvents.Current.Clicked -= OnClicked;

        void OnClicked(SceneObject? clicked) => isReceived = true;

        object? ClosePopups()
        {
            foreach (var popup in s_popups)
                if (UIMgr.instance.GetUI(popup) is { } ui && ui.GetComponent<Panel>() is not { IsInert: true }
                    && ui.Need<XUI>() is var screen && screen.IsInitOver())
                    screen.OnEscape();
            if (Time.RealNow > deadline)
            {
                deadline = float.MaxValue;
                Console.WriteLine($"road doesn't find {name}. Open screens: {string.Join(", ", ListOpenScreens())}");
            }
            return null;
        }

        static IEnumerable<string> ListOpenScreens() =>
            UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false)
            .Select(screen => screen.uiName + (screen.IsInitOver() ? "" : " (not ready)"));
    }

    public static object WaitForScreen(string screen) =>
        Wait.Until(() => UIMgr.instance.GetUI(screen)?.Need<XUI>().IsInitOver() == true);

    public static T xWidget<T>(string screen, string name) where T : Component =>
        UIMgr.instance.GetUI(screen)!.GetWidget<T>(name);

    private static Vector2? FindPixel(string screen, string name) =>
        FindReachablePixel(screen, obj => obj.Path.EndsWith("/" + name, StringComparison.Ordinal));

    public static Vector2? FindReachablePixel(string screen, Func<SceneObject, bool> isWanted) =>
        UIMgr.instance.GetUI(screen) is { } ui && ui.Need<XUI>().IsInitOver()
            ? ui.GetComponentsInChildren<Widget>(includeInactive: false).Select(widget => widget.Object).Where(isWanted)
                .Select(candidate => GetReachablePixel(candidate, PointerEvents.CameraOf(candidate)!, Vector3.Zero))
                .FirstOrDefault(pixel => pixel is not null)
            : null;

    /// <summary>
    /// Returns the pixel at an object's position plus an offset, or null if a tap there would hit something else.
    /// </summary>
    public static Vector2? GetReachablePixel(SceneObject target, Camera camera, Vector3 offset)
    {
        var (viewportPoint, application) =
            (camera.WorldToViewport(target.Transform.Position + offset), GameHost.Current.Application);
        var pixel = new Vector2(viewportPoint.X * application.ScreenWidth, viewportPoint.Y * application.ScreenHeight);
        for (var hit = PointerEvents.Current.Pick(pixel, out _); hit != null; hit = hit.Parent)
            if (hit == target)
                return pixel;
        return null;
    }

    public static IEnumerator TakeScreenshot(string name)
    {
        if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") is not { } folder)
            yield break;
        yield return Wait.Seconds(0.8f);
        var file = $"road-{Environment.GetEnvironmentVariable(ScenarioVariable)}-{++s_screenshotCount:00}-{name}.png";
        WindowHost.Current!.SaveScreenshot(Path.Combine(folder, file.Replace(' ', '_').Replace('/', '_')));
    }

    private static JsonTree GetPlayerState()
    {
        var properties = Player.GetPropController();
        return JsonTree.Create(
            "lord", properties.GetString("lord.uidk"), "exp", properties.GetInt("lord.exp"),
            "castle", City.castleLevel, "wall", City.GetBuildLvByIdu("2"),
            "end", City.TryGetBuildOnUpgradeQueenData("1")?.GetInt("time") ?? 0,
            "task", properties.GetSubJsonTree("task_data.grow_task"),
            "goods", City.SelfRes, "bag", City.ZubItemList);
    }
}
