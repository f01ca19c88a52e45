namespace Movra.Game;

// How a building answers: it drops into place, hops, breathes, celebrates.
public partial class SceneItem
{
    private const float RaisedSeconds = 3;
    private const float UnlockedDelay = 0.5f;

    private static readonly Color s_glow = new(1.35f, 1.3f, 1.2f);

    /// <summary>Celebrates a finished construction.</summary>
    public virtual void SuccessUpgradeAnim()
    {
        m_zubCityCtrl.CheckBuildUpgradeOver();
        if (Object.Find("SuccessUpgradeAnim") is { } place
            && GlobalManager.CreateTemplate(GlobalManager.sceneRoot, "ui/jianzhushengji") is { } effect)
        {
            effect.SetPosition(OnScreen(place));
            EngineObject.Destroy(effect, RaisedSeconds);
        }
        UIMgr.instance.PlaySound("sound/building_UP_public", VoiceBuilding);
    }

    /// <summary>The view flies here and the building falls onto its place.</summary>
    /// <param name="unlockIdu">The island that brought it, or an empty text.</param>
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

    /// <summary>The chosen building glows: against the bright town a darker one would look shut.</summary>
    public void AddBreathingEffect()
    {
        if (buildingModel?.Object.CheckAddComponent<TweenBuildingColor>() is { } pulse)
            pulse.to_color = s_glow;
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
