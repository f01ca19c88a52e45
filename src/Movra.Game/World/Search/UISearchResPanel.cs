namespace Movra.Game;

/// <summary>Chooses a kind of target and a level, and moves the map to the next free one.</summary>
public sealed class UISearchResPanel : PlayerScreen
{
    public const string Screen = "SearchResPanelUI";

    private const string LastType = "UISearchResPanel.LAST_SEARCH_TYPE", LastId = "UISearchResPanel.LAST_SEARCH_ID";
    private const string LevelOf = "UISearchResPanel.SEARCH_ID_LV.";

    /// <summary>The cells on either side of the carousel's middle.</summary>
    private const int Flank = 2;

    private static readonly string[] s_companions =
    [
        Screen, "UIMainUI", "MainCityUI", "WorldMapUI", "TaskRewardUI", "AutoHiddenMessageUI", "null", "SceneLoadingUI",
        "NetworkLoadingUI", "CloudLoadingUI", "ScreenMaskUI", "FlowTipUI", "HorseRaceLampUI",
    ];

    private List<SearchTarget> m_targets = [];
    private int m_selected;
    private int selectedLv;
    private (int, int) m_offered;

    /// <summary>The last choice that found nothing.</summary>
    private (SearchTarget, int)? tempSelect;

    public UISearchResPanel() => modal = MODAL_TYPE.NONE;

    private static TaskObj? MonsterTask =>
        TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.MONSTER_LV or (int)TASK_SUB_TYPE.MONSTER_NUM } task
            ? task
            : null;

    /// <summary>A task has brought the player here, to hunt or to gather.</summary>
    private static bool IsLed =>
        MonsterTask is not null || TaskManager.instance.waitTask?.Is(TASK_SUB_TYPE.Collection_Res) == true;

    private SearchTarget Target => m_targets[m_selected];

    private XList Cells => xWidget<XList>("List");

    private UICenterXListOnScrollView Carousel => xWidget<UICenterXListOnScrollView>("List");

    private Button SearchButton => xButton("btnSearch");

    public static void Show(int type, int lv, string? resId, bool usePlayerPrefs, StdCallbackFunc? cb) =>
        World.ReqGetKingdomFlagList(Player.GetZubPropController().k, 1, () =>
        {
            UIMgr.instance.ShowUI(Screen,
                JsonTree.Create("type", type, "lv", lv, "resId", resId ?? "", "usePlayerPrefs", usePlayerPrefs));
            cb?.Invoke();
        });

    /// <summary>The map has marked a field for a task. What the player has chosen before stays.</summary>
    [Callable]
    public void FollowMark()
    {
        if ((m_selected, selectedLv) == m_offered)
            SetLevel(Wish().Level);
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
        xWidget<Slider>("progress").Handlers.Add(at => ShowLevel((int)MathF.Round(at * (Target.MaxLevel - 1)) + 1));
        xWidget<Slider>("progress").Released = () => SetLevel(selectedLv);
        Carousel.SetListener((_, _, page) => OnCentered(page));
        Player.GetEventController().SetEventListener("ShowUI", this, e =>
        {
            if (IsActive() && !s_companions.Contains(e.ps.GetString("uiName")))
                CloseUI();
        });
    }

    protected override void Draw()
    {
        var (type, level, id) = Wish();
        m_targets = SearchTarget.Offered(Store.GetStringList("cur_monster_id"));
        SearchButton.Enabled = true;
        Cells.Resize(m_targets.Count);
        foreach (var (index, target) in m_targets.Index())
        {
            var cell = Cells[index].Object;
            cell.Name = target.Key;
            cell.GetWidget<Label>("name").Text = target.Title;
            cell.GetWidget<Sprite>("res").Image = target.Image;
            cell.GetComponent<Button>()
                .SetListener(() => Select(index, PlayerPrefsManager.GetInt(LevelOf + target.IdText, 1)));
        }
        Select(Math.Max(0,
            m_targets.FindIndex(target => target.Type == type && (id == "" || target.IdText == id))), level);
        m_offered = (m_selected, selectedLv);
    }

    /// <summary>What a task asks for comes before the last search, and that before the caller's choice.</summary>
    private (int Type, int Level, string Id) Wish()
    {
        if (MonsterTask is { } task)
        {
            var level = task.Is(TASK_SUB_TYPE.MONSTER_LV) ? task.targetState : Store.GetInt("monster_lock_lv", 1);
            return (EnumKingdom.TYPE_MONSTER, level, Args.GetString("resId"));
        }
        var type = Args.GetInt("type");
        // The map has marked a field for a task, and that is the one to be found.
        var wished = type == EnumKingdom.TYPE_RES && UIWorldMap.FindTaskField() is { } field
            ? field.GetInt("lv")
            : Args.GetInt("lv", 1);
        return Args.GetBool("usePlayerPrefs") && PlayerPrefsManager.GetString(LastId) is { Length: > 0 } last
            ? (PlayerPrefsManager.GetInt(LastType, EnumKingdom.TYPE_MONSTER),
                PlayerPrefsManager.GetInt(LevelOf + last, 1), last)
            : (type, wished, Args.GetString("resId"));
    }

    private void Select(int index, int level)
    {
        m_selected = index;
        for (var i = 0; i < Cells.count; i++)
            Cells[i].Object.SetActive("effect", i == index);
        SetText("Sum", $"/ {Target.MaxLevel}");
        SetLevel(level);
        Carousel.Recenter(Reachable(index), instant: true);
        if (!IsLed)
            return;
        if (Target.Type == (MonsterTask is null ? EnumKingdom.TYPE_RES : EnumKingdom.TYPE_MONSTER))
            PointAt("btnSearch", ArrowDirection.BUTTOM);
        else
            TaskManager.instance.waitTask = null;
    }

    private int Reachable(int page) =>
        m_targets.Count > 2 * Flank ? Math.Clamp(page, Flank, m_targets.Count - 1 - Flank) : m_targets.Count / 2;

    private void OnCentered(int page)
    {
        SetActive("PreBtn", Reachable(page - 1) < page);
        SetActive("NextBtn", Reachable(page + 1) > page);
        if (Reachable(page) != page)
            Carousel.CenterPageIndex(Reachable(page));
    }

    private void SetLevel(int level)
    {
        ShowLevel(level);
        xWidget<Slider>("progress").SetSilently(Target.MaxLevel > 1 ? (level - 1f) / (Target.MaxLevel - 1) : 0);
        if (tempSelect != (Target, level))
            SearchButton.Enabled = true;
    }

    private void ShowLevel(int level)
    {
        selectedLv = level;
        SetText("num", level);
        xButton("Reduce").SetEnabled(level > 1);
        xButton("Add").SetEnabled(level < Target.MaxLevel);
        Cells[m_selected].Object.GetWidget<Label>("lv").Text = $"LV.{level}";
        // A monster beyond this can be looked at, but not hunted yet.
        var open = Store.GetInt("monster_lock_lv", 1);
        SetText("locked",
            Target.Type == EnumKingdom.TYPE_MONSTER && level > open ? Text("dungeon_unlock_tips1", open) : "");
    }

    private void Search()
    {
        var (target, level) = (Target, selectedLv);
        PlayerPrefsManager.SetInt(LastType, target.Type);
        PlayerPrefsManager.SetInt(LevelOf + target.IdText, level);
        PlayerPrefsManager.SetString(LastId, target.IdText);
        World.GetSearchResPos(target.Type, level, target.MapId, WhileOpen(reply =>
        {
            if (reply.GetSubJsonTree("pos") is not { IsEmpty: false } pos)
            {
                TaskManager.instance.waitTask = null;
                ShowMessage(Text("search_kingdom_tips2"));
                tempSelect = (target, level);
                SearchButton.Enabled = tempSelect != (Target, selectedLv);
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
