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
/// The player of <see cref="PlaythroughTests"/>. He sits within the real program, taps pixels that the pointer can
/// reach, and
/// writes down what he has when he comes and when he is done.
/// </summary>
internal static class Bot
{
    public const string Variable = "MOVRA_ROAD";
    public const string Came = "road came: ", Done = "road done: ";

    private const string Main = "UIMainUI";

    /// <summary>Where a building is tapped: a bubble may hang over its middle.</summary>
    private static readonly Vector3[] s_spots = [Vector3.UnitY, new(0.8f, 0.4f, -0.4f), new(-0.8f, 0.4f, -0.4f)];

    /// <summary>They open by themselves, a moment sooner or later.</summary>
    private static readonly string[] s_greetings = ["LordLevelUpUI", "LoginShowVipUI", UIWelfareActivity.Screen];

    private static int s_pictures;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubCityController City => Player.GetZubCityController();

    /// <summary>The real program, with a player in it who plays this stage.</summary>
    public static ProcessStartInfo Program(string stage, params string[] arguments) =>
        new(Path.Combine(AppContext.BaseDirectory, "movra"), arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["DOTNET_STARTUP_HOOKS"] = typeof(Bot).Assembly.Location, [Variable] = stage },
        };

    /// <summary>Fails with all that the program wrote if a fault is in it.</summary>
    public static void AssertNoFault(string written) =>
        Assert.False(Regex.IsMatch(written, "(?m)^(Error|Exception|Unhandled)"), written);

    public static IEnumerator Enter()
    {
        // He finds his own way.
        var files = new MemorySource();
        files.Add("config/guide_3d.json", "{}");
        files.Add("config/guide_3d_1.json", "{}");
        files.Add("config/guide_weak3D.json", "{}");
        AssetStore.Current.Mount(files);
        while (GlobalManager.instance.currentState is not CtoCityState { isStartOK: true })
            yield return Reachable("PlatformLoginUI", "enter_game") is null
                ? null
                : Tap("PlatformLoginUI", "enter_game");
    }

    public static IEnumerator Walk(string stage)
    {
        yield return Enter();
        Console.WriteLine(Came + Holdings());
        if (stage != "look")
            yield return stage switch { "begin" => Begin(), "buy" => Buy(), "collect" => Collect(), _ => Finish() };
        yield return TakeScreenshot("end");
        Console.WriteLine(Done + Holdings());
    }

    private static IEnumerator Begin()
    {
        yield return Raise("1", "CastleBuildingInfoUI");
        yield return Tap(Main, "Btn_Queue_Cell");
        yield return Wait.Until(() => City.castleLevel == 2);
        yield return Tap(Main, "task");
        yield return Wait.Until(() => Player.GetTaskController().m_curTask?.m_id == "GD_401");
        yield return Raise("2", "CastleWallBuildingInfoUI");
        yield return Tap(Main, "Btn_Queue_Cell");
        yield return Wait.Until(() => City.GetBuildLvByIdu("2") == 2);
        yield return Raise("1", "CastleBuildingInfoUI");
        yield return Tap("CompensationUI", "Get");
    }

    private static IEnumerator Finish()
    {
        yield return Tap(Main, "Btn_Queue_Cell");
        yield return Tap("UseSpeedItemUI", "UseBtn");
        yield return Tap("UseSpeedItemsUI", "use");
        yield return Wait.Until(() => City.castleLevel == 3 && !UIMgr.instance.IsUIActive("UseSpeedItemUI"));

        var before = Player.GetPropController().GetSubJsonTree("user_info.score")!.ToString();
        yield return Tap(Main, "PACK");
        yield return Tap("PacketUI", "resource");
        yield return Tap("first item",
            () => Reachable("PacketUI", found => found.GetComponent<XZubViewBox>() is { m_itemId: "RES_W1" }));
        yield return Tap("PacketUI", "tip_useBtn");
        yield return Tap("UseItemsUI", "use");
        yield return Wait.Until(() => City.SelfRes.ToString() != before);
        yield return Tap("PacketUI", "Close");
        // A finished queue still names its building during the second in which it ended.
        yield return Wait.Until(() => City.TryGetBuildOnUpgradeQueenData("1") is null);
    }

    /// <summary>He is killed as soon as he has agreed to the price.</summary>
    private static IEnumerator Buy()
    {
        yield return Tap(Main, "TopArea/Resources/D/BtnAdd");
        yield return Tap("StoredValueNewUI", "ButtomInfo/BuyBtn");
        yield return WaitForScreen("PlayMoneyUI");
        yield return Wait.Seconds(0.5f);
        yield return Tap("PlayMoneyUI", "BuyBtn");
    }

    private static IEnumerator Collect()
    {
        yield return Wait.Until(() => Player.Need<PlayerLocalStorageController>().GetInt("order_count") == 0);
        yield return Wait.Seconds(1);
    }

    /// <summary>Taps a building in the scene and begins its next level.</summary>
    public static IEnumerator Raise(string slot, string screen)
    {
        yield return Visit(slot, "word_upgrade");
        yield return Tap(screen, "UpgradeBtn");
        yield return Wait.Until(() => City.BuildingIsInQueue(slot));
    }

    /// <summary>Taps a building in the scene, and the entry of its menu that has this text.</summary>
    public static IEnumerator Visit(string slot, string entry)
    {
        var isThere = false;
        ZhuChengCityController.MoveToBuildIdu(slot, () => isThere = true);
        yield return Wait.Until(() => isThere);
        var place = City.cityRoot!.Need("building/" + slot);
        yield return Tap("building " + slot, () => s_spots
            .Select(spot => PixelOf(place, GlobalManager.mainCamera!, spot))
            .FirstOrDefault(pixel => pixel is not null));
        yield return Tap(entry, () => Reachable(UICityMenu.Screen,
            found => found.Find("btn_name")?.Need<Label>().Text == Localization.Get(entry)));
    }

    public static IEnumerator Tap(string screen, string name) => Tap(name, () => Reachable(screen, name));

    /// <summary>Taps until it is heard: a tap is lost while an answer is awaited, and right after the last one there.</summary>
    public static IEnumerator Tap(string name, Func<Vector2?> find)
    {
        var patience = Time.RealNow + 100;
        Console.WriteLine("road looks for " + name);
        while (find() is null)
            yield return Dismiss();
        yield return TakeScreenshot(name);
        var isHeard = false;
        PointerEvents.Current.Clicked += Hear;
        while (!isHeard)
        {
            // He has a look before he taps the same place again: a price there wouldn't count it.
            if (find() is { } place
                && Vector2.Distance(place, PointerEvents.Current.Touch.Position) <= PointerEvents.Current.ClickThreshold)
                yield return Wait.RealSeconds(0.6f);
            Vector2? pixel;
            while ((pixel = find()) is null)
                yield return Dismiss();
            PointerEvents.Current.Click(pixel.Value);
            yield return null;
        }
        PointerEvents.Current.Clicked -= Hear;

        void Hear(SceneObject? clicked) => isHeard = true;

        object? Dismiss()
        {
            foreach (var greeting in s_greetings)
                if (UIMgr.instance.GetUI(greeting) is { } ui && ui.GetComponent<Panel>() is not { IsInert: true }
                    && ui.Need<XUI>() is var screen && screen.IsInitOver())
                    screen.OnEscape();
            if (Time.RealNow > patience)
            {
                patience = float.MaxValue;
                Console.WriteLine($"road finds no {name}, but {string.Join(", ", Open())}");
            }
            return null;
        }

        static IEnumerable<string> Open() => UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false)
            .Select(screen => screen.uiName + (screen.IsInitOver() ? "" : " (not ready)"));
    }

    public static object WaitForScreen(string screen) =>
        Wait.Until(() => UIMgr.instance.GetUI(screen)?.Need<XUI>().IsInitOver() == true);

    public static T xWidget<T>(string screen, string name) where T : Component =>
        UIMgr.instance.GetUI(screen)!.GetWidget<T>(name);

    private static Vector2? Reachable(string screen, string name) =>
        Reachable(screen, found => found.Path.EndsWith("/" + name, StringComparison.Ordinal));

    public static Vector2? Reachable(string screen, Func<SceneObject, bool> isWanted) =>
        UIMgr.instance.GetUI(screen) is { } ui && ui.Need<XUI>().IsInitOver()
            ? ui.GetComponentsInChildren<Widget>(includeInactive: false).Select(widget => widget.Object).Where(isWanted)
                .Select(found => PixelOf(found, PointerEvents.CameraOf(found)!, Vector3.Zero))
                .FirstOrDefault(pixel => pixel is not null)
            : null;

    /// <summary>Where an object is seen, unless something else would get a tap there.</summary>
    public static Vector2? PixelOf(SceneObject target, Camera camera, Vector3 offset)
    {
        var (at, application) =
            (camera.WorldToViewport(target.Transform.Position + offset), GameHost.Current.Application);
        var pixel = new Vector2(at.X * application.ScreenWidth, at.Y * application.ScreenHeight);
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
        var file = $"road-{Environment.GetEnvironmentVariable(Variable)}-{++s_pictures:00}-{name}.png";
        WindowHost.Current!.SaveScreenshot(Path.Combine(folder, file.Replace(' ', '_').Replace('/', '_')));
    }

    private static JsonTree Holdings()
    {
        var store = Player.GetPropController();
        return JsonTree.Create(
            "lord", store.GetString("lord.uidk"), "exp", store.GetInt("lord.exp"),
            "castle", City.castleLevel, "wall", City.GetBuildLvByIdu("2"),
            "end", City.TryGetBuildOnUpgradeQueenData("1")?.GetInt("time") ?? 0,
            "task", store.GetSubJsonTree("task_data.grow_task"),
            "goods", City.SelfRes, "bag", City.ZubItemList);
    }
}
