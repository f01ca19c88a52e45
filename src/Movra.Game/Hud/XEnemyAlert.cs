namespace Movra.Game;

/// <summary>
/// A frame around the whole window that glows while armies are on their way to the city: red when one means harm.
/// </summary>
public class XEnemyAlert : XUIBehaviour
{
    public void UpdateAttackAlert()
    {
        if (GlobalManager.main_actor is not { } player)
            return;
        // Both look, whatever the first one finds.
        var tower = player.Need<WatchTowerController>().NeedAlert(out var isAttack);
        var world = player.GetWorldController().GetMarchInfoTargetToSelf(out var isHostile);
        Object.Need<Sprite>().Enabled = Object.Need<AlphaTween>().Enabled = tower || world;
        if (tower || world)
            Object.GetComponent<Sprite>().SetSpriteName(isAttack || isHostile ? "beigongjitishi" : "lanseguangkuang");
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var name in (ReadOnlySpan<string>)["OnSyncMarchList", "WatchTowerStatusChange", "enter_city"])
            UIMgr.instance.eventService.SetEventListener(name, this, _ => UpdateAttackAlert());
        UpdateAttackAlert();
    }
}
