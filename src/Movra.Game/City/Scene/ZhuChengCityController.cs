namespace Movra.Game;

/// <summary>Controls the city's scene: updates its slots from the player's data, and moves the view to them.</summary>
public sealed class ZhuChengCityController : XActorBehaviour
{
    /// <summary>Store paths whose changes update the slots.</summary>
    private static readonly string[] s_shownData =
        ["maincity.building_list", "maincity.queue", "maincity.combine_diamond", "jail_num", "user_info.score",
            "bagView.item_list"];

    private static readonly string[] s_shownEvents = ["maincity.queue.free", "update_lottery", "soldier_square_change"];

    private bool m_is_set_next_frame_update;

    private static ZubCityController? City =>
        GlobalManager.main_actor is { } actor && actor != null ? actor.FindZubCityController() : null;

    /// <summary>
    /// Returns to the city if necessary, moves the view to a slot, and then calls <paramref name="cb"/>.
    /// </summary>
    public static void MoveToBuildIdu(string build_idu, StdCallbackFunc? cb, bool canDrag = true)
    {
        if (!UIMain.inCity)
        {
            UIMain.ReturnToCity(() => Focus(build_idu, cb, canDrag));
            return;
        }
        Focus(build_idu, cb, canDrag);
    }

    /// <summary>Calls <paramref name="changed"/> whenever data that the slots show has changed.</summary>
    public static void ListenForBuildingChanges(Component owner, Action changed)
    {
        var store = GlobalManager.main_actor!.GetPropController();
        foreach (var path in s_shownData)
            store.SetPropertyChangeEventListener(path, owner, _ => changed());
        foreach (var name in s_shownEvents)
            GlobalManager.main_actor!.GetEventController().SetEventListener(name, owner, _ => changed());
    }

    /// <summary>Returns the slot that shows a type of building, or an empty string.</summary>
    public string FindBuildingIduByBuildingId(string buildingId)
    {
        foreach (var slot in Slots())
            if (slot.Find("buildingModel/" + buildingId) != null)
                return slot.Name;
        return "";
    }

    /// <summary>Updates all slots in the next frame. Several calls cause only one update.</summary>
    public void SetNextFrameUpdate()
    {
        if (m_is_set_next_frame_update)
            return;
        m_is_set_next_frame_update = true;
        NextFrame(_ =>
        {
            m_is_set_next_frame_update = false;
            LoadSceneItem(City?.BuildingList);
        });
    }

    /// <summary>Shows the given buildings. Slots that aren't in the list are empty.</summary>
    public void LoadSceneItem(JsonTree? buildingdata)
    {
        if (City is not { } city || !UIMgr.instance.IsUIActive(UIZhuCheng.Screen))
            return;
        foreach (var slot in Slots())
        {
            GuideActionManager.AddClickRect("CityGrid_" + slot.Name, slot);
            // Hide a slot until its island has joined the city, because there is only sea below it.
            var isOpen = city.isUnlockBuilding(slot.Name);
            slot.SetActive(isOpen);
            UIZhuCheng.ElementOf(slot.Name)?.SetActive(isOpen);
            if (slot.GetComponent<SceneItem>() is { } item)
                item.SetBuild(isOpen ? buildingdata?.GetSubJsonTree(slot.Name) : null);
            else
                Log.Error("建筑没有SceneItem " + slot.Name);
        }
    }

    protected override void OnStart()
    {
        if (GlobalManager.main_actor == null)
            return;
        ListenForBuildingChanges(this, SetNextFrameUpdate);
        GlobalManager.instance.eventService.SetEventListener("UnlockBuilding", this, OnUnlockBuilding);
        SetNextFrameUpdate();
    }

    protected override void OnDestroyed()
    {
        UIMgr.instance?.CloseUI(UIZhuCheng.Screen);
        UIMgr.instance?.CloseUI(UICityMenu.Screen);
    }

    private static void Focus(string build_idu, StdCallbackFunc? cb, bool canDrag)
    {
        if (City?.cityRoot is not { } root)
        {
            cb?.Invoke();
            return;
        }
        if (root.FindDeep("building/" + build_idu) is not { } slot)
        {
            Log.Error("error find building failue, idu is " + build_idu);
            return;
        }
        if (GlobalManager.mainCamera?.Object.GetComponent<CityCamera>() is not { } camera)
        {
            cb?.Invoke();
            return;
        }
        if (CTOMapController.Current is { isShowOn: true } land)
        {
            land.RunAfterAnimation(() => Focus(build_idu, cb, canDrag));
            return;
        }
        if (!GlobalManager.cameraController.CanExcuteNextAction)
        {
            cb?.Invoke();
            return;
        }
        camera.canDrag = canDrag;
        camera.MoveTo((slot.Find("pos_focus_building") ?? slot).GetPosition(),
            Math.Min(camera.Distance, camera.FocusDistance), cb);
    }

    /// <summary>Called when an island has joined the city. Shows the building slot that the island unlocks.</summary>
    private void OnUnlockBuilding(XEvent e)
    {
        var island = e.ps.GetInt("unlockIdu");
        if (CTOMapDataController.SlotOf(island) is not { } idu || Object.Find("building/" + idu) is not { } slot)
            return;
        slot.SetActive(true);
        slot.GetComponent<SceneItem>()?.UnlockBuildingEffect(NumberFormat.LevelKey(island));
    }

    private IEnumerable<SceneObject> Slots() => Object.Find("building")?.GetSubObjects() ?? [];
}
