namespace Movra.Game;

/// <summary>Shows the city as a flat map. It opens when the player goes back and there is no earlier screen.</summary>
public sealed class UIMainCity : XUI
{
    public const string Screen = "MainCityUI";

    private const string InitialSlotId = "6";

    public UIMainCity() => (uiType, isNeedGoBack) = (UI_TYPE.FULL_SCREEN, true);

    private static SceneObject Player => GlobalManager.main_actor!;

    private XMainCityMap m_mainCityMap => xWidget<XMainCityMap>("mapnode");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (GlobalManager.main_actor == null)
            return;
        // Show the main screen in the next frame, because opening this screen hides all other screens.
        NextFrame(_ =>
        {
            UIMain.Show(false);
            UIMgr.instance.BringFront(UIMgr.instance.GetUI("UIMainUI")!.Need<UIMain>());
        });
        var map = m_mainCityMap;
        // The window may have been resized while the map was hidden.
        map.CalcScreenViewFactor();
        if (e.ps.GetSubJsonTree("scrollTo") is not { } scrollTarget)
            map.ScrollToSlot(InitialSlotId, true);
        else if (scrollTarget.GetBool("world_pos"))
            map.OnScrollWolrdPos(scrollTarget.GetFloat("x"), scrollTarget.GetFloat("y"),
                scrollTarget.GetBool("directly"));
        else
            map.OnScrollPos(scrollTarget.GetInt("x"), scrollTarget.GetInt("y"), scrollTarget.GetBool("directly"),
                false);
        map.UpdateSceneMap();
        map.LoadSceneItem(Player.GetZubCityController().BuildingList);
        if (e.ps.GetSubJsonTree("moveToBuildIdu") is { } moveParameters)
            MoveToBuildIdu(moveParameters);
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterCity", "true");
        Player.GetMainActorController().ShowPendingLevelUp();
        Player.GetZubCityController().ShowWallNotices();
    }

    /// <summary>Scrolls the map to a building slot.</summary>
    /// <param name="data">"buildIdu" is the id of the slot. The optional callback "cb" is called when the slot is in
    /// view.</param>
    [Callable]
    public void MoveToBuildIdu(JsonTree data) =>
        m_mainCityMap.MoveToBuildIdu(data.GetString("buildIdu"), data.GetObject("cb") as StdCallbackFunc, false);

    public override void ScreenSizeChanged()
    {
        base.ScreenSizeChanged();
        m_mainCityMap.CalcScreenViewFactor();
        m_mainCityMap.UpdateSceneMap();
    }

    public override void OnEscape() => GlobalManager.instance.StartRoutine(UserPlatformMgr.instance.StartExitGame());

    protected override void OnStart()
    {
        base.OnStart();
        xButton("LiveCity").SetListener(static () => UIMain.ReturnToCity());
        if (GlobalManager.main_actor != null)
            m_mainCityMap.Init();
    }
}
