/*
 * Show requests the city's buffs and opens the screen with the reply in its arguments. Draw keeps
 * that reply in m_reply, and UpdateUI replaces it with a newer one; both then call ShowSections,
 * which clears the list and rebuilds it. War fever and peace take their state from Buffs, while
 * the table's categories take their times from m_reply. Countdowns get UpdateUI as their callback,
 * which leads back to a reload.
 */
namespace Movra.Game;

/// <summary>
/// Lists all buffs that the city can have, in sections. Each row shows the remaining time if the buff is active, and a
/// button to get the buff.
/// </summary>
public partial class UICastleBuildingIncrease : PlayerScreen
{
    private const string AncientCategory = "999";
    /// <summary>
    /// Ids in the ancient category from this number up are treated as temple buffs by ShowValidity,
    /// so ids in the table must stay below it.
    /// </summary>
    private const int FirstTempleRow = 10000;

    private JsonTree m_reply = JsonTree.Empty;

    /// <param name="index">Number of the section to scroll to; -1 for none.</param>
    public static void Show(int index) => City.MainCityIncreaseView(
        reply => UIMgr.instance.ShowUI("CastleBuildingIncreaseUI", JsonTree.Create("data", reply, "index", index)));

    /// <summary>
    /// Converts the effects of the ancient temples to entries like those of the table "kelda_increase".
    /// </summary>
    public static JsonTree GetAncientTempleBuff(JsonTree reply)
    {
        var entries = new JsonTree();
        // Ids count on across temples: if the first has three effects, they get 10000 to 10002 and
        // the next temple starts at 10003.
        foreach (var temple in reply.GetSubJsonTreeList("AncientKingdomBuff"))
        {
            var id = temple.GetString("wonderId");
            var wonder = ConfigManager.GetConfig("kelda_wonder_coordinate", id)
                ?? ConfigManager.GetConfig("ancient_wonder_coordinate", id);
            // Each effect is wrapped in a level "1", where ShownRow looks first. The format
            // multiplies by 100, so 0.125 becomes "+12.5%" and 0.1 becomes "+10%".
            foreach (var (buff, value) in ZubBuffController.GetEffects2(temple).SelectMany(static effect => effect))
                entries[$"{FirstTempleRow + entries.Count}"] = JsonTree.Create("1", JsonTree.Create(
                    "type_key", "word_ANCIENT", "pic_key", "icon_shenmiaogaoji",
                    "name_key", wonder!.GetString("name_key"),
                    "desc_key",
                    string.Create(CultureInfo.InvariantCulture, $"{Text("buff_name_" + buff)} +{value:0.##%}")));
        }
        return entries;
    }

    /// <summary>
    /// Returns the name of the current talent page. Pages 1 to 3 show their suggested use until the player names them.
    /// </summary>
    public static string GetGeniusName() =>
        UILordTech.PageName + (Store.GetString("genius_page.genius_name").Length > 0 ? ""
            : Store.GetInt("genius_page.current_page") switch
            {
                1 => $" ({Text("pack_type_3")})",
                2 => $" ({Text("talent_develop")})",
                3 => $" ({Text("talent_plunder")})",
                _ => "",
            });

    /// <summary>Reloads the buffs from the server.</summary>
    [Callable]
    public void UpdateUI() => City.MainCityIncreaseView(WhileOpen(reply =>
    {
        m_reply = reply;
        ShowSections();
    }));

    protected override void OnStart()
    {
        base.OnStart();
        // These changes only rebuild the rows. UpdateUI would be wrong here: its request writes
        // "mainCityBuff.buff_info" itself, so a reply could set off the next request.
        foreach (var path in (string[])["genius_page", "mainCityBuff.buff_info", "time_buff", "crazy_endtime"])
            RedrawOn(ShowSections, path);
    }

    protected override void Draw()
    {
        m_reply = Args.GetSubJsonTree("data") ?? JsonTree.Empty;
        ShowSections();
        // Finds the section by the name that AddSection gave it: index 0 is war fever, 888 is
        // peace. For -1, or a category that UpdateList skipped, nothing matches and the list stays
        // at the top.
        NextFrame(_ =>
        {
            var scrollView = xWidget<ScrollView>("Panel");
            scrollView.ScrollSmooth(0, 0, instant: true);
            if (xSubObject("content").FindSubObject($"Increase{Args.GetInt("index", -1)}") is { } section)
                scrollView.SetSceneObjectToTop(section, -10);
        });
    }

    private static SceneObject AddRow(SceneObject section, string icon, string name, string description)
    {
        var row = section.GetWidget<XList>("IncreaseList").AddElement(false)!.Object;
        row.GetWidget<XZubViewBox>("vb").SetIcon(icon, "", true);
        row.SetText("Name", name);
        row.SetText("Desc", description);
        return row;
    }

    /// <summary>
    /// The text is a key for translation, unlike the name and description of AddRow, which callers
    /// translate first.
    /// </summary>
    private static void ShowButton(SceneObject row, string text, string sprite, Action onTap)
    {
        var button = row.GetWidget<Button>("UseBtn");
        button.Object.SetActive(true);
        button.SetTextKey(text);
        button.SetButtonSpriteName(sprite);
        button.SetListener(onTap);
    }

    private void ShowSections()
    {
        // Without clearing, each redraw would add all sections again below the old ones.
        xWidget<XList>("content").Clear();
        ShowWarFever();
        if (Store.GetInt("actAuthority.peace") != 0)
            ShowPeace();
        // Ancient entries appear only once the rebuilding stage is above their "ancient_lv": stage
        // 3 shows levels up to 2. Temple buffs are appended last because UpdateList takes the
        // title from the last entry.
        foreach (var (key, entries) in ConfigManager.GetConfig("kelda_increase").SubTrees())
            UpdateList(key, [.. key != AncientCategory ? entries.SubTrees() : entries.SubTrees()
                .Where(static entry => ShownRow(entry.Row).GetInt("ancient_lv") < World.RebuildingStage)
                .Concat(GetAncientTempleBuff(m_reply).SubTrees())]);
    }

    private SceneObject AddSection(string key, string title)
    {
        var section = xWidget<XList>("content").AddElement(false)!.Object;
        section.Name = "Increase" + key;
        section.SetText("name", title);
        return section;
    }

    private void ShowCountdown(SceneObject row, int secondsLeft, int totalSeconds, bool isEmptying = false)
    {
        row.SetActive("ProgressBar", true);
        // The total is never less than the time left, so 600 seconds with an unknown total of 0
        // run as 600 of 600.
        row.GetWidget<XProgressSlideBar>("ProgressBar")
            .StartProgress(secondsLeft, Math.Max(secondsLeft, totalSeconds), isEmptying);
        row.GetWidget<XCountdown>("xcountDown").StartCountdown(secondsLeft, UpdateUI);
    }

    private void ShowWarFever()
    {
        var name = Text("word_WarCraze");
        var row = AddRow(AddSection("0", name), "btn_zhanzhengkuangre", name, Text("WarCraze_tips4"));
        ShowButton(row, "increase_about", "btn_lanse", static () => UIWarFever.Show(UIWarFever.STATE.NORMAL));
        // The description gives way to the countdown during war fever; the button stays in both
        // states.
        row.SetActive("Desc", !Buffs.IsWarFeverState());
        if (Buffs.IsWarFeverState())
            ShowCountdown(row, Buffs.GetWarFeverCountDown(), Buffs.GetWarFeverTotalSceonds());
    }

    /// <summary>
    /// The row has three exclusive states: active with a countdown, cooling down with the "Cd"
    /// timer, or ready. Only the ready state activates the button, so peace can't be requested from
    /// here during the other two.
    /// </summary>
    private void ShowPeace()
    {
        var section = AddSection("888", Text("word_paix_test"));
        var isActive = Buffs.IsPeaceState();
        var row = AddRow(section, "icon_hepingzhuangtai2", Text("word_paix_test"),
            Text(isActive ? "increase_desc1_1" : GlobalManager.IS_NEW_MAP ? "msg_paix_new" : "msg_paix_01"));
        section.SetActive("ruleBtn", true);
        section.Need("ruleBtn").SetListener(static () => UIMgr.instance.ShowUI("PeaceStateRuleUI"));
        if (isActive)
        {
            ShowCountdown(row, Buffs.GetPeaceStateCountDown(), Buffs.GetPeaceBuffTimeTotalTime(), isEmptying: true);
        }
        else if (Buffs.GetPeaceStateCdSeconds() is >= 1 and var cooldown)
        {
            row.SetActive("Cd", true);
            row.GetWidget<XCountdown>("Cd").StartCountdown(cooldown, XCountdown.MODE.D_H_M_S, UpdateUI);
        }
        else
        {
            // The peace state is read from Buffs, not m_reply, so the callback rebuilds the
            // sections without reloading the reply.
            ShowButton(row, "Maincity_6", "btn_lvse", () => Buffs.RequestSetPeaceBuff(WhileOpen(_ => ShowSections())));
        }
    }
}
