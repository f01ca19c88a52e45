namespace Movra.Game;

/// <summary>
/// A frame around the whole window that glows while armies are on their way to the city, in red if one is hostile.
/// </summary>
public class XEnemyAlert : XUIBehaviour
{
    public void UpdateAttackAlert()
    {
        if (GlobalManager.main_actor is not { } player)
            return;
        // Calls both methods in any case, because each also reports whether an army is hostile.
        var towerAlert = player.Need<WatchTowerController>().NeedAlert(out var isAttack);
        var worldAlert = player.GetWorldController().GetMarchInfoTargetToSelf(out var isHostile);
        Object.Need<Sprite>().Enabled = Object.Need<AlphaTween>().Enabled = towerAlert || worldAlert;
        if (towerAlert || worldAlert)
            Object.GetComponent<Sprite>().SetSpriteName(isAttack || isHostile ? "beigongjitishi" : "lanseguangkuang");
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var name in (ReadOnlySpan<string>)["OnSyncMarchList", "WatchTowerStatusChange", "enter_city"])
            UIMgr.instance.eventService.SetEventListener(name, this, _ => UpdateAttackAlert());
        UpdateAttackAlert();
    }

    /// <summary>Updates the frame when it appears again, because a hidden widget isn't notified of changes.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (HasStarted)
            UpdateAttackAlert();
    }
}
