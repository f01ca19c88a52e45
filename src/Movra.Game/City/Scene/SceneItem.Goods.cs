namespace Movra.Game;

// What a building has produced, and taking it.
public partial class SceneItem
{
    private const int SecondsToCollect = 240;
    private const int FlyingIcons = 5;
    private const float FlyingSeconds = 0.5f;

    /// <summary>The code of what the building produces, or null.</summary>
    public string? CollectRes() => m_build_id switch
    {
        "B3" => "W",
        "B4" => "S",
        "B5" => "I",
        "B6" => "R",
        "B11" => "G",
        _ => null,
    };

    /// <summary>Whether the building holds all that it can.</summary>
    public bool GetResIsMax() => ZubCityController.GetBuildingCfg(m_build_id, m_build_lv)?.GetSubJsonTree("effect") is { } effect
        && effect.GetFloat("p_speed") * SecondsOfWork >= effect.GetInt("h_limit");

    /// <summary>Shows or hides the sign that there is something to take.</summary>
    public virtual void SetCollectRes()
    {
        if (ui_target?.Find("goods/collect") is not { } sign)
            return;
        var code = CollectRes();
        var isReady = code != null && SecondsOfWork > SecondsToCollect && !m_zubCityCtrl.BuildOnUpgrade(m_build_idu);
        sign.SetActive(isReady);
        if (!isReady)
            return;
        sign.Find("icon")!.GetComponent<Sprite>()!.Image = code!;
        sign.Find("full")!.SetActive(GetResIsMax());
    }

    /// <summary>Takes what all buildings of this type have produced.</summary>
    public void Click()
    {
        if (CollectRes() is not { } code)
            return;
        var slots = Object.Parent!.GetSubObjects()
            .Select(slot => slot.GetComponent<SceneItem>()!)
            .Where(slot => slot.m_build_id == m_build_id)
            .ToList();
        foreach (var slot in slots)
            slot.ui_target?.Find("goods/collect")?.SetActive(false);
        // Where the request fails, the signs come back with the next look.
        m_zubCityCtrl.GetBuildingResource(slots.ConvertAll(slot => slot.m_build_idu), this, reply =>
        {
            UIMgr.instance.PlaySound("sound/harvest_" + m_build_id, VoiceBuilding);
            foreach (var slot in slots)
                if (reply.GetInt64($"build_list_win.{slot.m_build_idu}.{code}") is >= 1 and var amount)
                    slot.ShowGetResAnim(code, amount);
        });
    }

    protected override void SmartUpdate() => SetCollectRes();

    private int SecondsOfWork => TimeMgr.instance.GetTimeStamp() - (m_data?.GetInt("start_time") ?? int.MaxValue);

    /// <summary>The amount rises over the building while icons fly to the resources above.</summary>
    private void ShowGetResAnim(string res, long num)
    {
        if (this == null || ui_target?.Find("goods/resTip") is not { } tip)
            return;
        tip.GetComponent<Label>()!.Text = "+ " + num.ToString(CultureInfo.InvariantCulture);
        tip.SetActive(true);
        tip.Transform.LocalPosition = Vector3.Zero;
        Tween.LocalPosition(tip, new Vector3(0, 60, 0), 1.2f).Then(() => tip.SetActive(false));
        if (UIMain.resBar is not { } bar || bar == null || bar.FindDeep(res + "/icon") is not { } target)
            return;
        for (var i = 0; i < FlyingIcons; i++)
            DelayCall(i * 0.1f, _ => Fly(bar, target, res));
    }

    private void Fly(SceneObject bar, SceneObject target, string res)
    {
        if (target == null || GlobalManager.CreateTemplate(bar, "resObj") is not { } icon)
            return;
        icon.GetComponent<Sprite>()!.Image = res;
        icon.SetPosition(UIMgr.WorldPosToUIWorldPos(Object.GetPosition()));
        Tween.Position(icon, target.GetPosition(), FlyingSeconds).Ease(Easing.InQuad).Then(() =>
        {
            EngineObject.Destroy(icon);
            bar.GetComponent<XResourceBar>()?.StartGetResourceEffect(res);
        });
    }
}
