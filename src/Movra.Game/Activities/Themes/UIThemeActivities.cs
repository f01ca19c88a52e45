using static Movra.Game.ThemeType;

namespace Movra.Game;

/// <summary>The theme activity, with a tab for each list of tasks, each shop and each game.</summary>
public partial class UIThemeActivities : EventScreen
{
    public const string Screen = "ThemeActivitiesUI";

    private const string RedPointPrefix = "themeActivities.";

    private static readonly (string Type, string Screen)[] s_games =
        [(Jigsaw, UIInterestingPuzzle.Screen), (Park, UICelebrationPark.Screen), (LuckyDice, UIFateDice.Screen)];

    private JsonTree _theme = JsonTree.Empty;
    private string _tab = "";

    public UIBumpActivity BumpComponent => xWidget<UIBumpActivity>("BumpArea");

    private XEventTabs Tabs => xWidget<XEventTabs>("ToggleInfo");

    private JsonTree TabData => _theme.SubTree("theme_data." + _tab);

    public static void Show() => UIMgr.instance.ShowUI(Screen);

    /// <summary>
    /// Whether a game's tab is still selected. The player may have changed tabs while the game's data was loading.
    /// </summary>
    public static bool IsTabSelected(string gameScreen) =>
        UIMgr.instance.IsUIActive(Screen) && UIMgr.instance.GetUI(Screen)!.GetComponent<UIThemeActivities>() is { } hub
        && s_games.Contains((hub._tab, gameScreen));

    /// <summary>
    /// Returns the tabs' entries, sorted by "sort". Entries with equal values may change their order.
    /// </summary>
    public static List<JsonTree> SortThemeTask(JsonTree? theme_data)
    {
        var entries = theme_data.SubTrees().Select(static entry => entry.Row).ToList();
        for (var i = 0; i < entries.Count - 1; i++)
            for (var j = i + 1; j < entries.Count; j++)
                if (entries[j].GetInt("sort") < entries[i].GetInt("sort"))
                    (entries[i], entries[j]) = (entries[j], entries[i]);
        return entries;
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("theme");
        ShowActivitiesView("");
        Activities.UpdateThemeActivitiesView(WhileOpen(UpdateView));
    }

    public override void OnClose(XEvent e)
    {
        _tab = "";
        if (!GlobalManager.isQuitting)
            CloseOtherGames();
        base.OnClose(e);
    }

    public void UpdateView(JsonTree theme)
    {
        _theme = theme;
        if (theme.GetString("theme_id").Length == 0)
        {
            CloseUI();
            Log.Error("ThemeActivities id is null");
            return;
        }
        SetText("bar/title", Text("word_" + theme.GetString("theme_id")));
        var types = SortThemeTask(theme.GetSubJsonTree("theme_data")).Select(static entry => entry.GetString("type"));
        Tabs.Show(types.Where(static type => !IsIgnoreToggle(type)).Select(CreateTab), ToggleOnClick,
            redPointsFirst: false);
        if (Tabs.FirstTabName.Length > 0)
            ToggleOnClick(Tabs.FirstTabName);
        else
            Log.Info("UIThemeActivities 无任务");
    }

    public void RefreshView() => ToggleOnClick(_tab);

    public void ToggleOnClick(string name)
    {
        _tab = name;
        CloseOtherGames();
        Object.ShowBanner(
            name switch { Pairs => "pairs", ParkStore => "park", TokenStore or Specials => "store", _ => "theme" });
        SetText("PromptDes",
            name != SpecialEvents && LocalizationMgr.Exists("theme_slogan_" + name)
                ? Text("theme_slogan_" + name)
                : "");
        SetActive("DetailBtn", name != ParkStore);
        try
        {
            ShowTab();
        }
        catch (Exception e)
        {
            var data = TabData.IsEmpty ? "null" : TabData.ToString();
            GlobalManager.LogException(
                new InvalidOperationException(
                    $"Error Form UIThemeActivities.Task{name}; data:{data};error:{e.Message}", e));
        }
        Tabs.Select(name);
    }

    /// <param name="view">The name of the panel to show; empty for none.</param>
    public void ShowActivitiesView(string view) => xSubObject("Views").ShowOnly(view);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", () => ShowRules(_tab == Pairs ? "Lineup_desc_rule" : "MAY_rule"));
        RedPoints.SetEventListener("themeActivities", this, _ => Tabs.UpdatePoint());
        // Replaces the stored tree, because the server sends a new one at midnight.
        Store.SetPropertyChangeEventListener("themeActivity", this, _ =>
        {
            _theme = ThemeViews.Theme;
            RedrawSoon(UpdateOpenTab);
        });
    }

    private static bool IsIgnoreToggle(string type) =>
        type is LuckyDice or Park or Welfare && !GlobalManager.IS_NEW_MAP
        || type is Park or ParkStore && !Player.GetFeatureController().CheckFeatureIsUnlock("DICE");

    private EventTab CreateTab(string type) => new(
        type, GetToggleIconName(type),
        type switch { Park => "word_DICE", Welfare => "blast_warehouse_01", _ => "theme_label_" + type },
        type is TokenStore or Specials or SpecialEvents or ParkStore or Welfare ? "" : RedPointPrefix + type);

    private string GetToggleIconName(string type) => type == ParkStore
        ? _theme.GetString($"theme_data.{ParkStore}.consume_item_id")
        : Table("theme_tab").GetString(type, "btn_xiangqingtanhao")!;

    private void CloseOtherGames()
    {
        foreach (var (type, screen) in s_games)
            if (type != _tab && UIMgr.instance.IsUIActive(screen))
                UIMgr.instance.CloseUI(screen);
    }

    private void ShowTab()
    {
        ShowActivitiesView("");
        Object.StartCountdown("clock", 0);
        Action? show = _tab switch
        {
            "1" or "2" or "3" or "4" or "5" or "6" or "7" or "8" or "19" or "22" or "23" or "24" => UpdateTask,
            TokenStore or ParkStore => UpdateThemeStore,
            Specials => UpdateFestivalSpecials,
            SpecialEvents => UpdateSpecialEvents,
            Jigsaw => UIInterestingPuzzle.Show,
            Park => () => UICelebrationPark.Show(Text("word_" + _theme.GetString("theme_id"))),
            LuckyDice => UIFateDice.Show,
            Pairs => UpdateBumpEvents,
            Welfare => UpdateResWelfareEvent,
            _ => null,
        };
        show?.Invoke();
    }

    /// <summary>Updates the list or shop in the open tab, without scrolling. Games update themselves.</summary>
    private void UpdateOpenTab()
    {
        if (_tab is TokenStore or ParkStore)
            UpdateThemeStore();
        else if (_tab == Specials)
            UpdateFestivalSpecials();
        else if (_tab == Pairs)
            ClearPairsRedPoint();
        else if (_tab is not ("" or Jigsaw or Park or LuckyDice or SpecialEvents or Welfare))
            UpdateTaskList();
    }

    /// <summary>Clears the badge of the pairs game, which only reminds the player that he can play today.</summary>
    private static void ClearPairsRedPoint()
    {
        PlayerPrefsManager.SetInt(RedPointPrefix + Pairs, 1, ZubShopController.DIAMOND_NOT_TIP_TIME);
        RedPoints.SetHandleState(RedPointPrefix + Pairs, false);
    }

    private void UpdateBumpEvents()
    {
        ClearPairsRedPoint();
        ShowActivitiesView("BumpArea");
        BumpComponent.UpdateView();
        Object.StartThemeCountdown(CloseUI);
    }
}
