/*
 * Lets the player pick a search target and level, and sends the map to what the search finds. Show
 * opens the screen with its arguments, and Draw turns them, a waiting task or the saved search
 * into the first selection. Later changes run through Select, SetLevel and ShowLevel, which keep
 * the carousel, slider, buttons and texts in step with m_selectedIndex and selectedLv. Draw has to
 * fill m_targets before Target is read, because the index has a meaning only for that list. Search
 * saves the choice, requests a position and handles the reply, which may arrive after the
 * selection has changed.
 */
namespace Movra.Game;

/// <summary>
/// Lets the player choose a kind of target and its level, and moves the map to the nearest one that hasn't been shown.
/// </summary>
public sealed class UISearchResPanel : PlayerScreen
{
    public const string Screen = "SearchResPanelUI";

    /// <summary>
    /// These two keys describe the last target searched for. Its level is stored apart, under
    /// LevelKeyPrefix plus the id, so that each target remembers its own level.
    /// </summary>
    private const string LastTypeKey = "UISearchResPanel.LAST_SEARCH_TYPE",
        LastIdKey = "UISearchResPanel.LAST_SEARCH_ID";
    private const string LevelKeyPrefix = "UISearchResPanel.SEARCH_ID_LV.";

    /// <summary>The number of visible cells on each side of the carousel's centre.</summary>
    private const int CellsPerSide = 2;

    /// <summary>
    /// Screens that may appear while this panel is open. A "ShowUI" event with another name closes
    /// the panel, so a new overlay that should leave it open has to be listed here.
    /// </summary>
    private static readonly string[] s_allowedScreens =
    [
        Screen, "UIMainUI", "MainCityUI", "WorldMapUI", "TaskRewardUI", "AutoHiddenMessageUI", "null", "SceneLoadingUI",
        "NetworkLoadingUI", "CloudLoadingUI", "ScreenMaskUI", "FlowTipUI", "HorseRaceLampUI",
    ];

    private List<SearchTarget> m_targets = [];
    private int m_selectedIndex;
    private int selectedLv;
    /// <summary>
    /// The index and level in effect after Draw. SelectTaskLevel compares them with the current
    /// ones to find out whether the player has changed anything.
    /// </summary>
    private (int, int) m_initialSelection;

    /// <summary>The target and level of the last search that found nothing.</summary>
    private (SearchTarget, int)? m_emptySearch;

    public UISearchResPanel() => modal = MODAL_TYPE.NONE;

    private static TaskObj? MonsterTask =>
        TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.MONSTER_LV or (int)TASK_SUB_TYPE.MONSTER_NUM } task
            ? task
            : null;

    /// <summary>Whether the player's current task is to hunt monsters or to gather resources.</summary>
    private static bool IsLedByTask =>
        MonsterTask is not null || TaskManager.instance.waitTask?.IsOfType(TASK_SUB_TYPE.Collection_Res) == true;

    private SearchTarget Target => m_targets[m_selectedIndex];

    private XList Cells => xWidget<XList>("List");

    private UICenterXListOnScrollView Carousel => xWidget<UICenterXListOnScrollView>("List");

    private Button SearchButton => xButton("btnSearch");

    /// <summary>
    /// The screen opens only when the flag list has been answered, and cb runs after that. A null
    /// resId is passed as "", which Draw accepts as a match for every id of the type.
    /// </summary>
    public static void Show(int type, int lv, string? resId, bool usePlayerPrefs, StdCallbackFunc? cb) =>
        World.ReqGetKingdomFlagList(Player.GetZubPropController().k, 1, () =>
        {
            UIMgr.instance.ShowUI(Screen,
                JsonTree.Create("type", type, "lv", lv, "resId", resId ?? "", "usePlayerPrefs", usePlayerPrefs));
            cb?.Invoke();
        });

    /// <summary>
    /// Called when the map has moved to a field for a gathering task. Selects the field's level, unless the player has
    /// already changed the selection.
    /// </summary>
    [Callable]
    public void SelectTaskLevel()
    {
        // Works out the initial selection again, because FindTaskField may give another result
        // once the map has moved. Only the level is taken over; the selected target stays.
        if ((m_selectedIndex, selectedLv) == m_initialSelection)
            SetLevel(GetInitialSelection().Level);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (!HasPlayer)
            return;
        World.searchResultList.Clear();
        Player.GetEventController().FireEvent(CommonEventName.FindResGrid, null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnSearch", Search);
        OnTap("PreBtn", Carousel.CenterPre);
        OnTap("NextBtn", Carousel.CenterNext);
        OnTap("Add", () => SetLevel(selectedLv < Target.MaxLevel ? selectedLv + 1 : selectedLv));
        OnTap("Reduce", () => SetLevel(Math.Max(1, selectedLv - 1)));
        // Maps the slider's range from 0 to 1 onto levels 1 to MaxLevel. With a maximum of 31, the
        // value 0.5 gives round(15) + 1 = level 16. Dragging calls only ShowLevel, which doesn't
        // move the slider.
        xWidget<Slider>("progress")
            .Handlers.Add(value => ShowLevel((int)MathF.Round(value * (Target.MaxLevel - 1)) + 1));
        // On release, SetLevel puts the slider on the exact position of the rounded level.
        xWidget<Slider>("progress").Released = () => SetLevel(selectedLv);
        Carousel.SetListener((_, _, page) => OnCentered(page));
        Player.GetEventController().SetEventListener("ShowUI", this, e =>
        {
            if (IsActive() && !s_allowedScreens.Contains(e.ps.GetString("uiName")))
                CloseUI();
        });
    }

    protected override void Draw()
    {
        var (type, level, id) = GetInitialSelection();
        m_targets = SearchTarget.GetAvailable(Store.GetStringList("cur_monster_id"));
        SearchButton.Enabled = true;
        Cells.Resize(m_targets.Count);
        foreach (var (index, target) in m_targets.Index())
        {
            var cell = Cells[index].Object;
            cell.Name = target.Key;
            cell.GetWidget<Label>("name").Text = target.Title;
            cell.GetWidget<Sprite>("res").Image = target.Image;
            // A tap brings back the level last searched for with this target, or 1 if there is
            // none.
            cell.GetComponent<Button>()
                .SetListener(() => Select(index, PlayerPrefsManager.GetInt(LevelKeyPrefix + target.IdText, 1)));
        }
        // An empty id selects the first target of the type. If nothing matches, FindIndex returns
        // -1, which becomes 0, the first target in the list.
        Select(Math.Max(0,
            m_targets.FindIndex(target => target.Type == type && (id == "" || target.IdText == id))), level);
        m_initialSelection = (m_selectedIndex, selectedLv);
    }

    /// <summary>
    /// Returns the initial selection. A hunting task has priority over the last search, which has priority over the
    /// caller's choice.
    /// </summary>
    private (int Type, int Level, string Id) GetInitialSelection()
    {
        if (MonsterTask is { } task)
        {
            // A task for a monster level names that level in targetState. The other kind of
            // hunting task starts at the highest level that the player can hunt.
            var level = task.IsOfType(TASK_SUB_TYPE.MONSTER_LV) ? task.targetState : Store.GetInt("monster_lock_lv", 1);
            return (EnumKingdom.TYPE_MONSTER, level, Args.GetString("resId"));
        }
        var type = Args.GetInt("type");
        // For a gathering task, starts with the level of the nearest field that has the resource.
        var defaultLevel = type == EnumKingdom.TYPE_RES && UIWorldMap.FindTaskField() is { } field
            ? field.GetInt("lv")
            : Args.GetInt("lv", 1);
        // The saved search counts only if the caller allows it and an id has been stored;
        // otherwise the caller's type and id apply.
        return Args.GetBool("usePlayerPrefs") && PlayerPrefsManager.GetString(LastIdKey) is { Length: > 0 } lastId
            ? (PlayerPrefsManager.GetInt(LastTypeKey, EnumKingdom.TYPE_MONSTER),
                PlayerPrefsManager.GetInt(LevelKeyPrefix + lastId, 1), lastId)
            : (type, defaultLevel, Args.GetString("resId"));
    }

    private void Select(int index, int level)
    {
        // Has to come first: Target, and with it SetLevel and ShowLevel, read this index.
        m_selectedIndex = index;
        for (var i = 0; i < Cells.count; i++)
            Cells[i].Object.SetActive("effect", i == index);
        SetText("Sum", $"/ {Target.MaxLevel}");
        SetLevel(level);
        Carousel.Recenter(ClampPage(index), instant: true);
        if (!IsLedByTask)
            return;
        // The arrow points at the search button only while the target suits the task: a monster
        // for hunting, a resource for gathering. Any other choice drops the task, so IsLedByTask
        // is false from then on.
        if (Target.Type == (MonsterTask is null ? EnumKingdom.TYPE_RES : EnumKingdom.TYPE_MONSTER))
            PointAt("btnSearch", ArrowDirection.BUTTOM);
        else
            TaskManager.instance.waitTask = null;
    }

    /// <summary>
    /// Keeps CellsPerSide cells on both sides of the centre. With 8 targets, the centre can be page
    /// 2 to 5; with 4 or fewer, it is fixed at half the count, so 3 targets give page 1.
    /// </summary>
    private int ClampPage(int page) =>
        m_targets.Count > 2 * CellsPerSide
        ? Math.Clamp(page, CellsPerSide, m_targets.Count - 1 - CellsPerSide) : m_targets.Count / 2;

    private void OnCentered(int page)
    {
        // An arrow is shown only if a step in its direction survives the clamping. With 8 targets,
        // page 2 hides "PreBtn", because ClampPage(1) is 2 again.
        SetActive("PreBtn", ClampPage(page - 1) < page);
        SetActive("NextBtn", ClampPage(page + 1) > page);
        // Brings the carousel back from a page outside the limits. The clamped page clamps to
        // itself, so this doesn't repeat.
        if (ClampPage(page) != page)
            Carousel.CenterPageIndex(ClampPage(page));
    }

    private void SetLevel(int level)
    {
        ShowLevel(level);
        // Level 1 is at 0 and MaxLevel at 1. A target with a single level stays at 0, which avoids
        // a division by zero.
        xWidget<Slider>("progress").SetSilently(Target.MaxLevel > 1 ? (level - 1f) / (Target.MaxLevel - 1) : 0);
        // The button is left as it is for the search that found nothing, and enabled for any other
        // target or level.
        if (m_emptySearch != (Target, level))
            SearchButton.Enabled = true;
    }

    private void ShowLevel(int level)
    {
        selectedLv = level;
        SetText("num", level);
        xButton("Reduce").SetEnabled(level > 1);
        xButton("Add").SetEnabled(level < Target.MaxLevel);
        Cells[m_selectedIndex].Object.GetWidget<Label>("lv").Text = $"LV.{level}";
        // Monsters above this level can be found, but not hunted yet.
        var maxHuntLevel = Store.GetInt("monster_lock_lv", 1);
        SetText("locked",
            Target.Type == EnumKingdom.TYPE_MONSTER && level > maxHuntLevel
            ? Text("dungeon_unlock_tips1", maxHuntLevel) : "");
    }

    private void Search()
    {
        // Captured now because the player can change the selection before the reply arrives.
        var (target, level) = (Target, selectedLv);
        PlayerPrefsManager.SetInt(LastTypeKey, target.Type);
        PlayerPrefsManager.SetInt(LevelKeyPrefix + target.IdText, level);
        PlayerPrefsManager.SetString(LastIdKey, target.IdText);
        World.GetSearchResPos(target.Type, level, target.TypeId, WhileOpen(reply =>
        {
            // A missing "pos" and an empty one both mean that nothing was found.
            if (reply.GetSubJsonTree("pos") is not { IsEmpty: false } pos)
            {
                TaskManager.instance.waitTask = null;
                ShowMessage(Text("search_kingdom_tips2"));
                m_emptySearch = (target, level);
                // Blocks a repeat only if the empty search is still the current selection.
                SearchButton.Enabled = m_emptySearch != (Target, selectedLv);
                Player.GetEventController().FireEvent(CommonEventName.FindResGrid, null);
                return;
            }
            if (MonsterTask != null)
                CloseUI();
            var (x, y) = (pos.GetInt("x"), pos.GetInt("y"));
            UIWorldMap.ShowAndMove(x, y, true, 0, null, null, true);
            if (x != 0 && y != 0 && target.Type == EnumKingdom.TYPE_RES)
                Player.GetEventController().FireEvent(CommonEventName.FindResGrid, JsonTree.Create("pos", pos));
        }));
    }
}
