namespace Movra.Game;

/// <summary>What the player has in store: yellow when it is more than the warehouse protects.</summary>
public class XResourceBar : XUIBehaviour
{
    /// <summary>Seconds between two pulses of one icon.</summary>
    private const float PulseInterval = 1;

    /// <summary>The hallow that protects more goods while it is worn.</summary>
    private const string StoringHallow = "HALLOWS_6";

    private static readonly string[] s_resources = ["R", "S", "W", "I", "G"];

    private readonly Dictionary<string, double> m_getResEffectFinishTime = [];

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>Shows the present amounts, and follows them from now on.</summary>
    public void UpdateUI()
    {
        foreach (var code in s_resources)
            Player.GetPropController().SetPropertyChangeEventListener("user_info.score." + code, this, UpdateInfo);
        UpdateInfo(XEvent.Empty);
    }

    /// <summary>Lets a resource's icon pulse: some of it has arrived.</summary>
    public void StartGetResourceEffect(string resName)
    {
        if (!Object.ActiveInHierarchy || m_getResEffectFinishTime.GetValueOrDefault(resName) > Time.Now)
            return;
        m_getResEffectFinishTime[resName] = Time.Now + PulseInterval;
        if (FindChild(resName)?.FindSubObject("icon")?.GetComponent<ScaleTween>() is { } pulse)
            pulse.Restart();
    }

    private void UpdateInfo(XEvent e)
    {
        if (Player.GetPropController().GetSubJsonTree("user_info.score") is not { } owned)
            return;
        var more = Player.GetComponent<HallowController>()?.getCurHallow()?.GetString("hallow_id") == StoringHallow
            ? HallowController.getHallowEffectConfig(StoringHallow).GetInt("1.effect.res_limit") : 0;
        foreach (var code in s_resources)
        {
            if (FindWidget<Label>(code) is not { } label)
                continue;
            var amount = owned.GetInt64(code);
            label.Text = LocalizationMgr.FormatNumberByResource(amount);
            label.Color = XColorTable.BBCodeToColor(
                amount > Player.GetZubCityController().GetShelteredRes(code) + more ? "FFEB57" : "FFFFFF");
        }
    }
}
