namespace Movra.Game;

/// <summary>A place for a tower: it offers the choice when the player steers the hero into it.</summary>
public sealed class TowerSpawnPos : HeroTrigger
{
    private bool isHasBuilding;
    private SceneObject? deathObj;

    /// <summary>The choice closes behind the hero where this begins with "TowerPos".</summary>
    public string buildingID { get; set; } = "";

    protected override void OnStart() =>
        GlobalManager.instance.eventService.SetEventListener("startSpawnMonster", this, _ =>
        {
            if (deathObj == null)
                return;
            Destroy(deathObj);
            Occupy(false);
        });

    protected override void OnHeroMoved(bool isInside)
    {
        if (isHasBuilding)
            return;
        // On his own errands he passes by, whatever the player is looking at.
        if (isInside && InputMgr.instance.mainHeroState == InputMgr.enMainHeroState.ManualMove)
            UISelectTower.Show(Transform.Position, new XUIEventCallback(this, _ => Occupy(true)),
                new XUIEventCallback(this, LeaveWreck));
        else if (!isInside && buildingID.StartsWith("TowerPos", StringComparison.Ordinal))
            UIMgr.instance.CloseUI(UISelectTower.Screen);
    }

    private void Occupy(bool isTaken)
    {
        isHasBuilding = isTaken;
        Object.Find("mark")?.SetActive(!isTaken);
    }

    private void LeaveWreck(JsonTree ps) =>
        deathObj = GlobalManager.CreateTemplate(GlobalManager.sceneRoot, "tower_death", Transform.Position,
            Quaternion.Identity);
}
