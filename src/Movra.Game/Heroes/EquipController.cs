namespace Movra.Game;

/// <summary>The lord's equipment.</summary>
public class EquipController : XActorBehaviour
{
    /// <summary>Whether the forge is at work.</summary>
    /// <param name="equipment">What it makes, for the player.</param>
    public bool GetBuildForgingData(out string equipment, out int endTime)
    {
        var forge = Object.GetZubCityController()!.GetBuildById("B22");
        endTime = forge?.GetInt("eq_f_t") ?? 0;
        equipment = endTime == 0 ? "" : Localization.Get("build_name_B22");
        return endTime > TimeMgr.instance.GetTimeStamp();
    }

    /// <summary>Offers items that speed up the forge.</summary>
    public void SpeedBtnOnClick(UIEventCallback? cb, bool showMessage)
    {
    }
}
