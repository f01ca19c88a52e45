namespace Movra.Game;

// What a building has produced, and taking it.
public partial class SceneItem
{
    protected const string CollectTip = "CollectResourcesBg";

    private const int FlyingIcons = 5;
    private const float FlyingSeconds = 0.5f;
    private const float FlyingInterval = 0.2f;

    /// <summary>Since when it produces; during an upgrade that lies ahead.</summary>
    [NotInTemplate]
    public int m_lastGetResTime { get; set; }

    /// <summary>Whether the building holds all that it can.</summary>
    public bool GetResIsMax() =>
        m_build_cfg is { } row
            && row.GetFloat("effect.p_speed") * (Now - m_lastGetResTime) >= row.GetInt("effect.h_limit");

    /// <summary>Shows or hides the bubble that tells of something to take.</summary>
    public virtual void SetCollectRes()
    {
    }

    /// <summary>Takes what all buildings of a type have produced.</summary>
    public void Click(string currentBuildID, string curRes)
    {
        var slots = xChildren<SceneItem>(Object.Parent!).Where(slot => slot.m_build_id == currentBuildID).ToList();
        // Their clocks move with the answer only: where the request fails, the bubbles come back with the next look.
        foreach (var slot in slots)
            slot.FindTip(CollectTip)?.SetActive(false);
        var before = m_zubCityCtrl.SelfRes.GetInt64(curRes);
        m_zubCityCtrl.GetBuildingResource(slots.ConvertAll(static slot => slot.m_build_idu), this, reply =>
        {
            UIMgr.instance.PlaySound("sound/harvest_" + currentBuildID, VoiceBuilding);
            var gain = reply.GetInt64("money." + curRes) - before;
            var shares = reply.GetSubJsonTree("build_list_win");
            foreach (var slot in slots)
            {
                slot.m_lastGetResTime = Math.Max(slot.m_lastGetResTime, Now);
                var amount = shares is { IsEmpty: false }
                    ? shares.GetInt64($"{slot.m_build_idu}.{curRes}")
                    : gain / slots.Count;
                if (gain > 0 && amount > 0)
                    slot.ShowGetResAnim(curRes, amount);
            }
        });
    }

    /// <summary>The amount rises over the building while icons fly to the resources above.</summary>
    public void ShowGetResAnim(string res, long num)
    {
        if (this == null || !IsRunning || Sign("gain", "pos_top_ui")?.Find("resTip") is not { } tip)
            return;
        tip.Need<Label>().Text = $"+ {num:N0}";
        tip.SetActive(true);
        tip.Transform.LocalPosition = Vector3.Zero;
        Tween.LocalPosition(tip, new Vector3(0, 60, 0), 1.2f).Then(() => tip.SetActive(false));
        if (UIMain.resBar is not { } bar || bar == null || bar.FindDeep(res + "/icon") is not { } target)
            return;
        for (var i = 0; i < FlyingIcons; i++)
            DelayCall(i * FlyingInterval, _ => Fly(bar, target, res));
    }

    /// <param name="endTime">0 for now.</param>
    private void ResetCollectResourceTime(int endTime)
    {
        m_lastGetResTime = endTime == 0 ? Now : endTime;
        SetCollectRes();
    }

    /// <summary>A point of the slot among the widgets.</summary>
    private Vector3 OnScreen(SceneObject point) =>
        FlatIcon != null ? point.GetPosition() : UIMgr.WorldPosToUIWorldPos(point.GetPosition());

    private void Fly(SceneObject bar, SceneObject target, string res)
    {
        if (target == null || GlobalManager.CreateTemplate(bar, "resObj") is not { } icon)
            return;
        icon.Need<Sprite>().Image = res;
        icon.SetPosition(OnScreen(Object));
        // By the clock as well: leaving the city stops all tweens.
        EngineObject.Destroy(icon, FlyingSeconds + FlyingInterval);
        Tween.Position(icon, target.GetPosition(), FlyingSeconds).Ease(Easing.InQuad).Then(() =>
        {
            icon.SetActive(false);
            bar.GetComponent<XResourceBar>()?.StartGetResourceEffect(res);
        });
    }
}
