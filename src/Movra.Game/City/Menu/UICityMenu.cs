namespace Movra.Game;

/// <summary>
/// The buttons that appear in an arc below a tapped building. Tapping, dragging or scrolling anywhere else closes them.
/// </summary>
[RequiresChild("building_btnG/btn_g", typeof(XArcList))]
[RequiresChild("building_btnG/bg", typeof(Widget))]
[RequiresChild("entry/btn_name", typeof(Label))]
[RequiresChild("entry/icon", typeof(Sprite))]
public sealed partial class UICityMenu : XUI
{
    public const string Screen = "CityMenuUI";

    private const float FlyInDistance = 30;
    private const float FlyInInterval = 0.05f;
    private const float ArrowSpace = 30;

    /// <summary>Minimum distance between the centre of the outermost button and the window's edge.</summary>
    private const float Margin = 56;

    /// <summary>Additional space at the right edge, for the main screen's buttons.</summary>
    private const float RightMargin = 74;

    /// <summary>Space for the main screen's bar at the bottom.</summary>
    private const float BottomMargin = 210;

    private string m_idu = "";
    private SceneItem? m_slot;
    private (UpgradeButtonState, int) m_shownState;

    public UICityMenu()
    {
        m_clickThrough = startsAtOnce = true;
        uiType = UI_TYPE.TOP;
    }

    private XArcList Entries => xWidget<XArcList>("btn_g");

    /// <param name="is3DObj">Whether the target is an object of the scene and not a widget.</param>
    public static void Show(SceneObject? target, List<CityMenuData>? entries, bool is3DObj)
    {
        if (target == null || entries is not { Count: > 0 })
        {
            GlobalManager.LogError(target == null ? "target == null" : "m_menu_data == null");
            return;
        }
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("target", target, "menu_list", entries, "is3DObj", is3DObj));
        GlobalManager.instance.eventService.FireEvent("ShowBuildingUINameLv",
            JsonTree.Create("build_idu", target.Name));
    }

    public static void Close() => UIMgr.instance.CloseUI(Screen);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (e.ps.GetSceneObject("target") is { } target && e.ps.GetObject("menu_list") is List<CityMenuData> entries)
            UpdateView(target, entries, e.ps.GetBool("is3DObj"));
    }

    /// <param name="type">0 to also cancel the task that the player is being guided to.</param>
    public void CloseMenu(int type)
    {
        if (type == 0)
            TaskManager.instance.waitTask = null;
        CloseUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_waitInterval = 0.5f;
        StartSmartUpdate();
    }

    // Reopens the menu if the construction ends, or can be finished for free, while the menu is open.
    protected override void SmartUpdate()
    {
        if (m_slot is { IsDestroyed: false } slot && slot.MenuState != m_shownState)
            slot.OpenMenu();
    }

    // Closes the menu when the player steers the hero with the keys, because the view then returns to the hero.
    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        var input = InputMgr.instance;
        if (input.mainHeroState == InputMgr.enMainHeroState.ManualMove
            && input.m_joytick is { IsRunning: true } joystick && joystick.dir != Vector3.Zero)
            OnOtherClick(null);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var pointer = PointerEvents.Current;
        pointer.Clicked += OnOtherClick;
        pointer.DragStarted += OnOtherClick;
        pointer.Scrolled += OnScrolled;
    }

    // Removes the listeners here and not when the menu closes, because another screen can also hide the menu.
    protected override void OnDisabled()
    {
        var pointer = PointerEvents.Current;
        pointer.Clicked -= OnOtherClick;
        pointer.DragStarted -= OnOtherClick;
        pointer.Scrolled -= OnScrolled;
        if (!GlobalManager.isQuitting)
            GlobalManager.instance.eventService.FireEvent("ShowBuildingUINameLv",
                JsonTree.Create("isCloseAll", true, "build_idu", m_idu));
        base.OnDisabled();
    }

    private static bool IsEntryForTask(TaskObj task, string entryType, JsonTree building) => entryType switch
    {
        CityMenuData.TYPE_UPGRADE => task.type == (int)TASK_SUB_TYPE.BUILDING_UPGRADE
            && task.target == building.GetString("build_id"),
        CityMenuData.TYPE_TRAIN_SOLDIER => task.type == (int)TASK_SUB_TYPE.TRAINING_SOLIDER
            && GlobalManager.main_actor!.GetZubCityController()
                .GetSoldierIsPuduceByTroop(task.target, building.GetString("build_id"), building.GetInt("build_lv")),
        CityMenuData.TYPE_TECH => FunctionItem.IsResearchTask(task),
        CityMenuData.TYPE_DEFENCE => task.type == (int)TASK_SUB_TYPE.Train_Trap,
        CityMenuData.TYPE_CURE_SOLDIER => task.type == (int)TASK_SUB_TYPE.CURE_SOLDIER,
        _ => false,
    };

    private static void FlyIn(Widget button, Vector3 position, float delay)
    {
        button.Alpha = 0;
        button.Transform.LocalPosition = position - Vector3.UnitY * FlyInDistance;
        Tween.Alpha(button.Object, 1, 0.3f).Delay(delay);
        Tween.LocalPosition(button.Object, position, 0.2f).Delay(delay);
    }

    private void UpdateView(SceneObject target, List<CityMenuData> entries, bool is3DObj)
    {
        (m_idu, m_slot) = (target.Name, target.GetComponent<SceneItem>());
        m_shownState = m_slot?.MenuState ?? default;
        var arc = Entries;
        arc.Resize(entries.Count);
        var points = UIArcLayout.GetLayoutPoint(arc.m_center_point, arc.m_anchor_point, entries.Count, arc.x_padding,
            arc.y_padding);
        foreach (var (i, entry) in entries.Index())
        {
            Tween.StopAll(arc.children[i].Object);
            Bind(arc.children[i].Object, entry);
            FlyIn(arc.children[i].Object.Need<Widget>(), new Vector3(points[i], 0),
                (entries.Count - 1 - i) * FlyInInterval);
        }
        var position = (target.Find("pos_city_menu") ?? target).GetPosition();
        PositionMenu(is3DObj ? UIMgr.WorldPosToUIWorldPos(position) : position, points);
        var background = xWidget<Widget>("bg");
        background.Width = (int)(points[^1].X - points[0].X + 4 * Margin);
        background.Alpha = 0;
        background.Transform.LocalPosition = new Vector3(0, points.Average(static point => point.Y) - 10, 0);
        Tween.Alpha(background.Object, 1, 0.6f);
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", "UICityMenu");
    }

    // Places the menu at a position, but keeps it inside the window. The camera can't centre buildings at the edge of
    // the land.
    private void PositionMenu(Vector3 position, List<Vector2> points)
    {
        var menu = xSubObject("building_btnG").Transform;
        menu.Position = position;
        var halfSize = UIMgr.desktopFullSize / 2;
        var maxOffsetX = Math.Max(0, halfSize.X - points[^1].X - Margin);
        var minY = BottomMargin - halfSize.Y - points.Min(static point => point.Y);
        // Lower a menu with one or two buttons, because the arrow that points at a button would hide the building's
        // level.
        var y = menu.LocalPosition.Y - (points.Count < 3 ? ArrowSpace : 0);
        var x = Math.Clamp(menu.LocalPosition.X, -maxOffsetX, Math.Max(-maxOffsetX, maxOffsetX - RightMargin));
        menu.LocalPosition = new Vector3(x, Math.Max(y, minY), 0);
    }

    private void Bind(SceneObject button, CityMenuData entry)
    {
        button.GetWidget<Label>("btn_name").Text = entry.name;
        button.GetWidget<Sprite>("icon").SetSpriteName(entry.icon_name);
        button.SetListener(() =>
        {
            CloseUI();
            entry.cb?.Invoke();
        });
        if (TaskManager.instance.waitTask is { } task
            && IsEntryForTask(task, entry.type,
                GlobalManager.main_actor!.GetZubCityController().CurBuildingData(m_idu)))
            ArrowManager.ShowArrowAtObj(button, ArrowDirection.BUTTOM, "", 0, null);
        if (entry.type == CityMenuData.TYPE_CURE_SOLDIER)
            GuideActionManager.ForceAddClickRect("btn_cure", button);
        else if (entry.type == CityMenuData.TYPE_UPGRADE)
            GuideActionManager.ForceAddClickRect("btn_upgrade", button);
    }

    private void OnOtherClick(SceneObject? target)
    {
        // Ignore taps while the tutorial's mask is open, because the mask passes on taps that are meant for a button.
        if ((target == null || !target.IsDescendantOf(Entries.Object))
            && !UIMgr.instance.IsUIActive(UIScreenMask.Screen))
            CloseMenu(0);
    }

    private void OnScrolled(SceneObject? target, Vector2 steps)
    {
        // Keeps the menu if the pointer is over the tutorial's mask or a dialog, because the wheel doesn't move the city
        // there.
        if (target?.GetComponentInParent<IPointerBarrier>() is not { IsBarrier: true })
            CloseMenu(0);
    }
}
