/*
 * Turns a sheet name into a populated widget scene. A caller takes a name from Names, passes it to
 * Open to create the sheet under the UI root, lets the widgets start, and then passes both to
 * Fill, which runs the filler registered for that name. The fillers find widgets by their object
 * names in the template, so renaming an object there means changing the lookup here. Besides
 * made-up values, some fillers use the main actor from GlobalManager, which has to exist before
 * they run.
 */
using System.Numerics;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Widgets;
using Movra.Game;

namespace Movra.Shot;

/// <summary>
/// Shows all kinds of widgets in use, on several sheets. The templates of the sheets are in "UI/samples", and this
/// class fills them with data.
/// </summary>
internal static partial class WidgetGallery
{
    /// <summary>
    /// Each key is both the template's file name under "UI/samples/" and the name that Fill looks
    /// up, so a new sheet needs a template and an entry here. "Kit" needs no data but still has an
    /// empty filler, because Names lists only these keys and Fill throws on a missing one.
    /// </summary>
    private static readonly Dictionary<string, Action<SceneObject>> s_fillers = new()
    {
        ["Kit"] = static _ => { },
        ["Bars"] = FillBars,
        ["Choices"] = FillChoices,
        ["Lists"] = FillLists,
        ["Models"] = FillModels,
        ["Boxes"] = FillBoxes,
        ["Panels"] = FillPanels,
        ["Cast"] = FillFigures,
        ["Fx"] = FillFx,
    };

    public static IEnumerable<string> Names => s_fillers.Keys;

    public static SceneObject Open(string name) =>
        AssetStore.Current.Load<Template>("UI/samples/" + name)!.Instantiate(GlobalManager.uiRoot);

    /// <summary>Fills a sheet with data. Call this after the sheet's widgets have started.</summary>
    public static void Fill(string name, SceneObject sheet) => s_fillers[name](sheet);

    private static void FillBars(SceneObject sheet)
    {
        sheet.Get<XProgressSlideBar>("work").StartProgress(170, 400, false);
        sheet.Get<XCountDownSlideBar>("left").StartCountDown(20);
        sheet.Need("left/BarInfo").SetActive(true);
        sheet.Get<XGrowSlideBar>("exp")
            .SetTargetValue(1240, 0, true, 10, new Dictionary<int, int> { [0] = 400, [1] = 1200 });
        Hit(sheet.Get<XMultiSmoothSlideBar>("life"), 1, 0.4f, 1);
        Hit(sheet.Get<XMultiSmoothSlideBar>("boss"), 0.6f, 0.46f, 5);
        sheet.Get<XBurnSliderBar>("fire").StartBurn(50, 6400, 10000);
        // Zip pairs timers and values by position and stops at the shorter side. Read as seconds,
        // the values cover three sizes: 12:34, then 2:32:05, then 2 days and 3:04:05.
        foreach (var (timer, seconds) in sheet.All<XCountdown>("timers").Zip([754, 9125, 183845]))
            timer.ResetTo(seconds);
        sheet.Get<XDate>("date").StartDateTimeIncrease(DateTime.UtcNow, time_format: "yyyy-MM-dd HH:mm:ss");
        sheet.Get<XCounter>("power").StartCount(48210, 52600, 2);
        sheet.Get<XFloatIncrease>("gathered").StartIncrease(812, 1.5f, 2000, null, 0.2f);
        sheet.Get<XBox>("taken").SetBoxOpen(true);
        sheet.Get<XBox>("ready").SetHighlight(true);
        sheet.Get<XMove>("hint").Open();

        static void Hit(XMultiSmoothSlideBar bar, float from, float to, int layers)
        {
            // The starting value goes in first, so that the second call has something to move
            // from. "boss", for example, starts at 0.6 and heads for 0.46 with 5 layers; "life"
            // has one layer, so its info stays off.
            bar.speed = 0.35f;
            bar.SetTargetValue(from, false, layers);
            bar.SetTargetValue(to, true, layers);
            bar.ShowBarInfo(layers > 1);
        }
    }

    private static void FillChoices(SceneObject sheet)
    {
        var train = sheet.Get<XNumSelectProcessBar>("train");
        // The owned amounts come from the main actor's data, while the costs below are invented
        // for the sheet.
        var owned = GlobalManager.main_actor!.GetPropController().GetSubJsonTree("user_info.score");
        var costs = JsonTree.Create("G", 12, "R", 90, "W", 40, "I", 55);
        train.SetNum(800, XNumSelectProcessBar.NumDisplayFormat.Num_MaxNum, null, costs, owned);
        train.SetNum(520);
        var needs = sheet.All<XResNeed>("needs");
        needs[0].SetNeedRes("G", 5000, XResNeed.ResDisplayFormat.NEED);
        needs[1].SetNeedRes("W", 12000, XResNeed.ResDisplayFormat.OWNER_NEED);
        needs[2].SetNeedRes("I", 30000, XResNeed.ResDisplayFormat.OWNER_NEED);
        sheet.Get<XNameAndNum>("wall").SetNameAndNumInfo("build_name_B2", "640", "1000");
        // Sends clicks through the pointer events instead of setting state, so the widgets' own
        // click handling runs.
        foreach (var key in (string[])["2Btn", "5Btn", "0Btn"])
            PointerEvents.Current.ClickOn(sheet.Need(key));
        sheet.Get<XPageBtn>("pager").Max = 10;
        sheet.Get<XMoneyNeed>("price").SetMoneyCount("user_info.score.D", 2000);
        var gather = sheet.Get<XDropList>("gather");
        // The first callback writes a row's text into its cell, the second into the drop list's
        // own label. The rows are supplied before the click below opens the list.
        gather.SetInfo(["Food", "Wood", "Stone"],
            static row => row.GetSceneObject("cell")!.Get<Label>("name").Text = row.GetString("data"),
            row => gather.Object.Get<Label>("Text").Text = row.GetString("data"));
        PointerEvents.Current.ClickOn(gather.Object);
        var names = sheet.All<XPlayerName>("names");
        names[0].SetSelfName(lv: true, lv_bbc: ColorConst.Green);
        names[1].SetName("Isaure", gs_name: "OAK", gs_name_bbc: ColorConst.Orange,
            g_title: "Marshal", g_title_bbc: ColorConst.Lilac, k: 12, k_bbc: ColorConst.Blue);
    }

    private static void FillLists(SceneObject sheet)
    {
        FillList(sheet.Get<XList>("kinds"), ["Power", "Kills", "Castle", "Heroes", "Arena", "Alliance"],
            static (tab, name) => tab.Get<Label>("name").Text = name);
        var strip = sheet.Get<UICenterXListExtend>("tabs");
        strip.Init(null, UICenterXListExtend.Alignment.right);
        strip.SetTab("3");
        var ranks = sheet.Get<XScrollList>("ranks");
        // The callback is set before Resize, so it is in place when rows are needed. Index 0 gives
        // "Rank 1" with 900,000 power, and index 9,999 gives "Rank 10,000" with 90.
        ranks.SetUpdateItemCallback(static (index, row, _) =>
            (row.Get<Label>("name").Text, row.Get<Label>("note").Text) =
                ($"Rank {index + 1:N0}", $"{90 * (10_000 - index):N0} power"));
        ranks.Resize(10_000);
        sheet.Get<ScrollView>("ranks").ScrollSmooth(0, 0.5f, instant: true);
        PointerEvents.Current.ClickOn(sheet.Need("open").Need("switch"));
        FillList(sheet.Get<XList>("troops"), ["Infantry", "Archers", "Cavalry", "Mages"],
            static (card, name) =>
                (card.Get<Label>("name").Text, card.Get<Sprite>("icon").Image) = (name, name.ToLowerInvariant()));
        sheet.Get<UICenterXListOnScrollView>("troops").Recenter(1, instant: true);
        FillList(sheet.Get<XList>("menu"), ["info", "upgrade_arrow", "train"],
            static (button, icon) => button.Get<Sprite>("icon").Image = icon);
    }

    private static void FillModels(SceneObject sheet)
    {
        var hero = sheet.Get<XModelPreviewer>("hero");
        hero.PreviewModel(
            "preview", "models/figure/soldier-infantry", 1, "", true, () => hero.PlayFX("UI/ui_fx_levelUp", 0));
        sheet.Get<XModelPreviewer>("rider")
            .PreviewModel("nanzhujue", 0.72f, new Vector3(0, -20, 0), "models/figure/horse");
        sheet.Get<XModelPreviewer>("monster")
            .PreviewModel("models/figure/troll", 1.15f, Vector3.Zero, "", "preview_MM1");

        var wearer = JsonTree.Parse("""{"id": "1", "military": {"pos_1": {"id": "a"}, "pos_2": {"id": "b"}}}""");
        var guide = GlobalManager.main_actor!.GetGuideController();
        // These states belong to the main actor's controller, not to the sheet, and are set before
        // the boxes below are given red_point.
        guide.SetHandleState("strength_hero.1.strength.2", true);
        guide.SetHandleState("hero.1.equip.3", true);
        foreach (var (index, box) in sheet.All<XEquipViewBox>("gear").Index())
        {
            // Slots count from 1 but the index from 0. The wearer has entries for pos_1 and pos_2
            // only; the first box gets gear_1 with quality 5 and 5 stars, the second gear_2 with
            // quality 4 and 3 stars.
            box.SetHeroAndSlot(wearer, index + 1, red_point: true);
            if (box.isEmpty)
                continue;
            // Sets the items directly, because they aren't in any table.
            box.SetItem(JsonTree.Create("iconName", $"gear_{index + 1}", "quality", 5 - index), true, true);
            box.SetStar(5 - 2 * index);
        }

        sheet.Get<XFireworks>("sky").Play();
        // Shows the joystick as if a player was dragging it.
        var joystick = sheet.Need("joystick/centerBtn");
        // The button's position is relative to this parent, so moving the parent carries the
        // button along, and (40, 24) is how far it is pulled off centre.
        joystick.Parent!.SetActive(true);
        (joystick.Parent.Transform.LocalPosition, joystick.Transform.LocalPosition) =
            (new Vector3(160, -350, 0), new Vector3(40, 24, 0));
    }

    private static void FillList(XList list, string[] items, Action<SceneObject, string> fill)
    {
        // Resizing first gives the list a widget for each item; Zip would silently drop items that
        // had none.
        list.Resize(items.Length);
        foreach (var (widget, item) in list.Zip(items))
            fill(widget.Object, item);
    }

    private static T Get<T>(this SceneObject parent, string name) where T : class => parent.GetWidget<T>(name);

    /// <summary>
    /// Callers index this list or zip it with values, so the order of the widgets in the template
    /// decides which one gets which data.
    /// </summary>
    private static List<T> All<T>(this SceneObject parent, string name) where T : class =>
        parent.Need(name).GetComponentsInChildren<T>();
}
