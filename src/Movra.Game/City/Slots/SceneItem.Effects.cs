namespace Movra.Game;

// Animates the building when it appears, is tapped or selected, or has been upgraded.
public partial class SceneItem
{
    private const float UpgradeEffectSeconds = 3;
    private const float UnlockedDelay = 0.5f;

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
        UIMgr.instance.PlaySound("sound/building_UP_public", VoiceBuilding);
    }

    /// <summary>Moves the camera to the slot and lets the building drop onto it.</summary>
    /// <param name="unlockIdu">The number of the island that unlocked the slot; empty if no island did.</param>
    public void UnlockBuildingEffect(string unlockIdu)
    {
        StartRoutine(Show());

        IEnumerator Show()
        {
            yield return GlobalManager.cameraController.FlyTo(Object, "zhucheng");
            buildingModel?.Drop(() => OnLanded(unlockIdu));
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
        if (e.ps.GetBool("isCloseAll") || e.ps.GetString("build_idu") != Idu)
            RemoveBreathingEffect();
    }

    private void OnLanded(string unlockIdu)
    {
        Log.Info("UnlockBuildingEffect end   " + Time.Frame);
        UIMgr.instance.PlaySound("sound/Fall", "Voice_Sound2");
        UIMgr.instance.OnEvent(UIZhuCheng.Screen, nameof(UIZhuCheng.UpdateBuildingUI));
        if (unlockIdu.Length > 0)
        {
            DelayCall(UnlockedDelay, _ =>
                GlobalManager.instance.eventService.FireEvent("UpdateMapView",
                    JsonTree.Create("unlockIdu", unlockIdu, "buildIdu", Idu)));
        }
    }
}
