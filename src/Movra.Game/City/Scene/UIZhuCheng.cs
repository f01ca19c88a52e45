namespace Movra.Game;

/// <summary>The signs over the city's buildings: their names and levels, and how far work on them has come.</summary>
[RequiresChild("building")]
[RequiresChild("slot/level_tip/name", typeof(Label))]
[RequiresChild("slot/level_tip/seal/level", typeof(Label))]
[RequiresChild("slot/level_tip/level_up")]
[RequiresChild("slot/ground/plot")]
[RequiresChild("slot/ground/block_lock/lock_lv", typeof(Label))]
[RequiresChild("slot/goods/collect")]
[RequiresChild("slot/build_progress", typeof(XTimeUpgressProgressBar))]
public sealed class UIZhuCheng : XUI
{
    public const string Screen = "ZhuChengUI";

    /// <summary>What of a slot's signs stands at which point of the slot.</summary>
    private static readonly (string Sign, string Point)[] s_places =
        [("level_tip", "level_tip_pos"), ("ground", "pos_city_ui"), ("goods", "pos_top_ui"), ("build_progress", "pos_city_menu")];

    public UIZhuCheng()
    {
        m_clickThrough = true;
        m_autoBringFront = false;
    }

    /// <param name="needUpdateMap">The islands may have changed meanwhile.</param>
    public static void Show(bool needUpdateMap) => UIMgr.instance.ShowUI(Screen, JsonTree.Create("needUpdateMap", needUpdateMap));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (GameHost.Current.Scenes.Find("City") is not { } city)
        {
            Log.Error("error UIZhuCheng City is null");
            return;
        }
        UpdateTargetObj(city);
        if (city.GetComponent<ZhuChengCityController>() is { } controller)
            controller.LoadSceneItem(GlobalManager.main_actor!.GetZubCityController()!.BuildingList);
        GlobalManager.main_actor!.GetMainActorController()!.ShowOwedLevelUp();
    }

    /// <summary>Gives each slot of the scene its signs. Those of an earlier scene go to the slots of the new one.</summary>
    private void UpdateTargetObj(SceneObject city)
    {
        var (signs, pattern) = (xSubObject("building")!, xSubObject("slot")!);
        foreach (var slot in city.Find("building")?.GetSubObjects() ?? [])
        {
            var own = signs.Find(slot.Name);
            if (own == null)
            {
                own = pattern.Clone(signs);
                own.Name = slot.Name;
            }
            own.SetActive(slot.ActiveSelf);
            foreach (var (sign, point) in s_places)
                own.Find(sign)?.GetComponent<XUpdate3DPosToUI>()?.SetTarget(slot.Find(point));
            EventListener.Of(own.Find("goods/collect")!).Click = _ => slot.GetComponent<SceneItem>()?.Click();
        }
    }
}
