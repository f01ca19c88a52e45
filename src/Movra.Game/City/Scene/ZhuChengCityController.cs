namespace Movra.Game;

/// <summary>The city's scene: it keeps the slots as the player's data has them, and brings them into view.</summary>
public sealed class ZhuChengCityController : XActorBehaviour
{
    /// <summary>What the slots show, by paths of the player's data.</summary>
    private static readonly string[] s_shownData =
        ["maincity.building_list", "maincity.queue", "maincity.combine_diamond", "jail_num", "user_info.score",
            "bagView.item_list"];

    private static readonly string[] s_shownEvents = ["maincity.queue.free", "update_lottery", "soldier_square_change"];

    private bool m_is_set_next_frame_update;

    private static ZubCityController? City =>
        GlobalManager.main_actor is { } actor && actor != null ? actor.FindZubCityController() : null;

    /// <summary>Brings a slot into the middle of the view and then goes on; at once where no city is shown.</summary>
    public static void MoveToBuildIdu(string build_idu, StdCallbackFunc? cb, bool canDrag = true)
    {
        if (!UIMain.inCity)
        {
            UIMain.ReturnToCity(() => Focus(build_idu, cb, canDrag));
            return;
        }
        Focus(build_idu, cb, canDrag);
    }

    /// <summary>Tells of every change that concerns what slots show.</summary>
    public static void FollowBuildings(Component owner, Action changed)
    {
        var store = GlobalManager.main_actor!.GetPropController();
        foreach (var path in s_shownData)
            store.SetPropertyChangeEventListener(path, owner, _ => changed());
        foreach (var name in s_shownEvents)
            GlobalManager.main_actor!.GetEventController().SetEventListener(name, owner, _ => changed());
    }

    /// <summary>The slot that shows a type of building, or an empty text.</summary>
    public string FindBuildingIduByBuildingId(string buildingId)
    {
        foreach (var slot in Slots())
            if (slot.Find("buildingModel/" + buildingId) != null)
                return slot.Name;
        return "";
    }

    /// <summary>Brings all slots up to date at the end of the next frame, however often it is asked for.</summary>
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

    /// <summary>Shows a list of buildings. Slots that it lacks are empty.</summary>
    public void LoadSceneItem(JsonTree? buildingdata)
    {
        if (City is not { } city || !UIMgr.instance.IsUIActive(UIZhuCheng.Screen))
            return;
        foreach (var slot in Slots())
        {
            GuideActionManager.AddClickRect("CityGrid_" + slot.Name, slot);
            // Until its island has joined the city, a slot would stand in the sea.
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
        FollowBuildings(this, SetNextFrameUpdate);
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
            land.AfterShow(() => Focus(build_idu, cb, canDrag));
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

    /// <summary>An island has joined the city: the building that it brings drops into place.</summary>
    private void OnUnlockBuilding(XEvent e)
    {
        var island = e.ps.GetInt("unlockIdu");
        if (CTOMapDataController.SlotOf(island) is not { } idu || Object.Find("building/" + idu) is not { } slot)
            return;
        slot.SetActive(true);
        slot.GetComponent<SceneItem>()?.UnlockBuildingEffect(NumberFormat.Key(island));
    }

    private IEnumerable<SceneObject> Slots() => Object.Find("building")?.GetSubObjects() ?? [];
}
