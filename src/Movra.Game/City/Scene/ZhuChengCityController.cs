namespace Movra.Game;

/// <summary>
/// Controls the city's scene: updates the building slots from the player's data, and moves the view to them.
/// </summary>
public sealed class ZhuChengCityController : XActorBehaviour
{
    /// <summary>Store paths whose changes update the slots.</summary>
    private static readonly string[] s_watchedPaths =
        ["maincity.building_list", "maincity.queue", "maincity.combine_diamond", "jail_num", "user_info.score",
            "bagView.item_list"];

    private static readonly string[] s_watchedEvents =
        ["maincity.queue.free", "update_lottery", "soldier_square_change"];

    private bool m_is_set_next_frame_update;

    private static ZubCityController? City =>
        GlobalManager.main_actor is { } actor && actor != null ? actor.FindZubCityController() : null;

    /// <summary>
    /// Moves the view to a slot and then calls <paramref name="cb"/>. Returns to the city first if necessary.
    /// </summary>
    public static void MoveToBuildIdu(string slotId, StdCallbackFunc? cb, bool canDrag = true)
    {
        if (!UIMain.inCity)
        {
            UIMain.ReturnToCity(() => Focus(slotId, cb, canDrag));
            return;
        }
        Focus(slotId, cb, canDrag);
    }

    /// <summary>Calls <paramref name="onChanged"/> whenever data that the slots show has changed.</summary>
    public static void ListenForBuildingChanges(Component owner, Action onChanged)
    {
        var store = GlobalManager.main_actor!.GetPropController();
        foreach (var path in s_watchedPaths)
            store.SetPropertyChangeEventListener(path, owner, _ => onChanged());
        foreach (var name in s_watchedEvents)
            GlobalManager.main_actor!.GetEventController().SetEventListener(name, owner, _ => onChanged());
    }

    /// <summary>Returns the id of the first slot with a building of the given type, or an empty string.</summary>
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

    /// <summary>Updates all slots. Slots that <paramref name="buildings"/> doesn't contain become empty.</summary>
    public void LoadSceneItem(JsonTree? buildings)
    {
        if (City is not { } city || !UIMgr.instance.IsUIActive(UIZhuCheng.Screen))
            return;
        foreach (var slot in Slots())
        {
            GuideActionManager.AddClickRect("CityGrid_" + slot.Name, slot);
            // Hide the slot until its island has joined the city, because there is only sea below it.
            var isOpen = city.isUnlockBuilding(slot.Name);
            slot.SetActive(isOpen);
            UIZhuCheng.FindSlotSigns(slot.Name)?.SetActive(isOpen);
            if (slot.GetComponent<SceneItem>() is { } item)
                item.SetBuild(isOpen ? buildings?.GetSubJsonTree(slot.Name) : null);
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

    private static void Focus(string slotId, StdCallbackFunc? cb, bool canDrag)
    {
        if (City?.cityRoot is not { } root)
        {
            cb?.Invoke();
            return;
        }
        if (root.FindDeep("building/" + slotId) is not { } slot)
        {
            Log.Error("error find building failue, idu is " + slotId);
            return;
        }
        if (GlobalManager.mainCamera?.Object.GetComponent<CityCamera>() is not { } camera)
        {
            cb?.Invoke();
            return;
        }
        if (CTOMapController.Current is { isShowOn: true } islands)
        {
            islands.RunAfterAnimation(() => Focus(slotId, cb, canDrag));
            return;
        }
        if (!GlobalManager.cameraController.CanExcuteNextAction)
        {
            cb?.Invoke();
            return;
        }
        // The selection of a tower would cover the building.
        UIMgr.instance.CloseUI(UISelectTower.Screen);
        camera.canDrag = canDrag;
        camera.MoveTo((slot.Find("pos_focus_building") ?? slot).GetPosition(),
            Math.Min(camera.Distance, camera.FocusDistance), cb);
    }

    /// <summary>Called when an island has joined the city. Shows the building slot that the island unlocks.</summary>
    private void OnUnlockBuilding(XEvent e)
    {
        var island = e.ps.GetInt("unlockIdu");
        if (CTOMapDataController.SlotOf(island) is not { } slotId || Object.Find("building/" + slotId) is not { } slot)
            return;
        slot.SetActive(true);
        slot.GetComponent<SceneItem>()?.UnlockBuildingEffect(NumberFormat.ToInvariant(island));
    }

    private IEnumerable<SceneObject> Slots() => Object.Find("building")?.GetSubObjects() ?? [];
}
