namespace Movra.Game;

// Animates the building when it appears, is tapped or selected, or has been upgraded.
public partial class SceneItem
{
    private const float UpgradeEffectSeconds = 3;
    private const float MapUpdateDelay = 0.5f;

    private static readonly Color s_selectedColor = new(1.35f, 1.3f, 1.2f);

    /// <summary>
    /// Plays the effect and sound of a completed construction, and removes its request for alliance help.
    /// </summary>
    public virtual void SuccessUpgradeAnim()
    {
        m_zubCityCtrl.CheckBuildUpgradeOver();
        if (Object.Find("SuccessUpgradeAnim") is { } anchor
            && GlobalManager.CreateTemplate(GlobalManager.sceneRoot, "ui/jianzhushengji") is { } effect)
        {
            effect.SetPosition(GetUIPosition(anchor));
            EngineObject.Destroy(effect, UpgradeEffectSeconds);
        }
        UIMgr.instance.PlaySound("sound/building_UP_public", BuildingSoundChannel);
    }

    /// <summary>
    /// Moves the camera to the slot and lets the building drop onto it. If the slot is empty, its plot or thicket drops.
    /// </summary>
    /// <param name="islandId">The number of the island that unlocked the slot; empty if no island did.</param>
    public void UnlockBuildingEffect(string islandId)
    {
        StartRoutine(Show());

        IEnumerator Show()
        {
            yield return GlobalManager.cameraController.FlyTo(Object, "zhucheng");
            XBuildingModel.Drop(Object.Need(IsBuilt ? "buildingModel" : IsCastleHighEnough ? "plot" : "wild"),
                () => OnLanded(islandId));
        }
    }

    public void ShakeBuilding() => buildingModel?.Hop();

    /// <summary>
    /// Makes the selected building pulse in a brighter colour. A darker colour would make it look locked.
    /// </summary>
    public void AddBreathingEffect()
    {
        if (buildingModel?.Object.CheckAddComponent<TweenBuildingColor>() is { } pulse)
            pulse.to_color = s_selectedColor;
    }

    public void RemoveBreathingEffect()
    {
        if (buildingModel?.Object.GetComponent<TweenBuildingColor>() is { } pulse)
            EngineObject.DestroyNow(pulse);
    }

    private void OnRemoveBreathingEffect(XEvent e)
    {
        if (e.ps.GetBool("isCloseAll") || e.ps.GetString("build_idu") != SlotId)
            RemoveBreathingEffect();
    }

    private void OnLanded(string islandId)
    {
        Log.Info("UnlockBuildingEffect end   " + Time.Frame);
        UIMgr.instance.PlaySound("sound/Fall", "Voice_Sound2");
        UIMgr.instance.OnEvent(UIZhuCheng.Screen, nameof(UIZhuCheng.UpdateBuildingUI));
        if (islandId.Length > 0)
        {
            DelayCall(MapUpdateDelay, _ =>
                GlobalManager.instance.eventService.FireEvent("UpdateMapView",
                    JsonTree.Create("unlockIdu", islandId, "buildIdu", SlotId)));
        }
    }
}
