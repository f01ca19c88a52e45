namespace Movra.Game;

/// <summary>Shows the player's resources. An amount is yellow if it is more than the warehouse protects.</summary>
public class XResourceBar : XUIBehaviour
{
    /// <summary>Minimum seconds between two pulses of the same icon.</summary>
    private const float PulseInterval = 1;

    /// <summary>Id of the hallow (a relic that the player wears) that raises the protected amount.</summary>
    private const string StoringHallow = "HALLOWS_6";

    private static readonly string[] s_resources = ["R", "S", "W", "I", "G"];

    private readonly Dictionary<string, double> m_getResEffectFinishTime = [];

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>Shows the current amounts and updates them whenever they change.</summary>
    public void UpdateUI()
    {
        foreach (var code in s_resources)
            Player.GetPropController().SetPropertyChangeEventListener("user_info.score." + code, this, UpdateInfo);
        UpdateInfo(XEvent.Empty);
    }

    /// <summary>Makes a resource's icon pulse, to show that some of it has arrived.</summary>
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
        var hallowBonus =
            Player.GetComponent<HallowController>()?.getCurHallow()?.GetString("hallow_id") == StoringHallow
            ? HallowController.getHallowEffectConfig(StoringHallow).GetInt("1.effect.res_limit") : 0;
        foreach (var code in s_resources)
        {
            if (FindWidget<Label>(code) is not { } label)
                continue;
            var amount = owned.GetInt64(code);
            label.Text = LocalizationMgr.FormatNumberByResource(amount);
            label.Color = XColorTable.BBCodeToColor(
                amount > Player.GetZubCityController().GetShelteredRes(code) + hallowBonus ? "FFEB57" : "FFFFFF");
        }
    }
}
