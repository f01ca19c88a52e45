namespace Movra.Game;

// Collects the resources that buildings have produced.
public partial class SceneItem
{
    protected const string CollectTip = "CollectResourcesBg";

    private const int FlyingIcons = 5;
    private const float FlyingSeconds = 0.5f;
    private const float FlyingInterval = 0.2f;

    /// <summary>
    /// The time from which production is counted. During an upgrade this is the time at which the upgrade will end.
    /// </summary>
    [NotInTemplate]
    public int m_lastGetResTime { get; set; }

    /// <summary>Whether the building's storage is full.</summary>
    public bool GetResIsMax() =>
        m_build_cfg is { } row
            && row.GetFloat("effect.p_speed") * (Now - m_lastGetResTime) >= row.GetInt("effect.h_limit");

    /// <summary>Shows or hides the bubble for collecting resources. Only some kinds of buildings have one.</summary>
    public virtual void SetCollectRes()
    {
    }

    /// <summary>Collects the resources from all buildings of a type.</summary>
    public void Click(string buildingType, string resource)
    {
        var slots = xChildren<SceneItem>(Object.Parent!).Where(slot => slot.m_build_id == buildingType).ToList();
        // Hides the bubbles at once. If the request fails, they reappear at the next check, because only the reply
        // changes m_lastGetResTime.
        foreach (var slot in slots)
            slot.FindTip(CollectTip)?.SetActive(false);
        var amountBefore = m_zubCityCtrl.SelfRes.GetInt64(resource);
        m_zubCityCtrl.GetBuildingResource(slots.ConvertAll(static slot => slot.m_build_idu), this, reply =>
        {
            UIMgr.instance.PlaySound("sound/harvest_" + buildingType, BuildingSoundChannel);
            var gain = reply.GetInt64("money." + resource) - amountBefore;
            var shares = reply.GetSubJsonTree("build_list_win");
            foreach (var slot in slots)
            {
                slot.m_lastGetResTime = Math.Max(slot.m_lastGetResTime, Now);
                var amount = shares is { IsEmpty: false }
                    ? shares.GetInt64($"{slot.m_build_idu}.{resource}")
                    : gain / slots.Count;
                if (gain > 0 && amount > 0)
                    slot.ShowGetResAnim(resource, amount);
            }
        });
    }

    /// <summary>Shows the collected amount rising above the building, while icons fly to the resource bar.</summary>
    public void ShowGetResAnim(string resource, long amount)
    {
        if (this == null || !IsRunning || GetOrCreateSign("gain", "pos_top_ui")?.Find("resTip") is not { } tip)
            return;
        tip.Need<Label>().Text = $"+ {amount:N0}";
        tip.SetActive(true);
        tip.Transform.LocalPosition = Vector3.Zero;
        Tween.LocalPosition(tip, new Vector3(0, 60, 0), 1.2f).Then(() => tip.SetActive(false));
        if (UIMain.resBar is not { } bar || bar == null || bar.FindDeep(resource + "/icon") is not { } target)
            return;
        for (var i = 0; i < FlyingIcons; i++)
            DelayCall(i * FlyingInterval, _ => FlyToResourceBar(bar, target, resource));
    }

    /// <param name="startTime">The time from which production is counted; 0 means now.</param>
    private void ResetCollectResourceTime(int startTime)
    {
        m_lastGetResTime = startTime == 0 ? Now : startTime;
        SetCollectRes();
    }

    /// <summary>Converts the position of an object at the slot to UI coordinates.</summary>
    private Vector3 GetUIPosition(SceneObject point) =>
        FlatIcon != null ? point.GetPosition() : UIMgr.WorldPosToUIWorldPos(point.GetPosition());

    private void FlyToResourceBar(SceneObject bar, SceneObject target, string resource)
    {
        if (target == null || GlobalManager.CreateTemplate(bar, "resObj") is not { } icon)
            return;
        icon.Need<Sprite>().Image = resource;
        icon.SetPosition(GetUIPosition(Object));
        // Schedules the icon's removal separately from its tween, because leaving the city stops all tweens.
        EngineObject.Destroy(icon, FlyingSeconds + FlyingInterval);
        Tween.Position(icon, target.GetPosition(), FlyingSeconds).Ease(Easing.InQuad).Then(() =>
        {
            icon.SetActive(false);
            bar.GetComponent<XResourceBar>()?.StartGetResourceEffect(resource);
        });
    }
}
