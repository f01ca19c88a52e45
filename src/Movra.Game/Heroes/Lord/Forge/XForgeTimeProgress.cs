namespace Movra.Game;

/// <summary>The progress of the forge's current job, with a button to speed it up.</summary>
public class XForgeTimeProgress : XUIBehaviour
{
    /// <summary>Shows the current job, and returns whether there is one.</summary>
    public bool UpdateTimeProgress(StdCallbackFunc? complete_cb = null, UIEventCallback? use_speed_cb = null)
    {
        var equipment = GlobalManager.main_actor!.Need<EquipController>();
        var isRunning = equipment.GetBuildForgingData(out var piece, out var secondsLeft, out _, out var totalSeconds);
        Object.SetActive("TimeProgress", isRunning);
        if (!isRunning)
            return false;
        Object.SetSpriteOrHide("piece", piece.ItemCfg?.GetString("iconName") ?? "");
        Object.StartTimer(secondsLeft, totalSeconds, complete_cb);
        xSubObject("UseItemBtn").SetListener(() => equipment.SpeedBtnOnClick(use_speed_cb, true));
        return true;
    }
}
