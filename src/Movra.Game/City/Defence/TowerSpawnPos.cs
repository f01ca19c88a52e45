namespace Movra.Game;

/// <summary>
/// A point where a tower can be built. Opens the choice of towers when the player steers the hero there.
/// </summary>
public sealed class TowerSpawnPos : HeroTrigger
{
    private bool isHasBuilding;
    private SceneObject? deathObj;

    /// <summary>If this begins with "TowerPos", the choice of towers closes when the hero leaves.</summary>
    public string buildingID { get; set; } = "";

    protected override void OnStart() =>
        GlobalManager.instance.eventService.SetEventListener("startSpawnMonster", this, _ =>
        {
            if (deathObj == null)
                return;
            Destroy(deathObj);
            SetOccupied(false);
        });

    protected override void OnHeroEnteredOrLeft(bool isInside)
    {
        if (isHasBuilding)
            return;
        // Don't open the choice of towers while the hero works by himself, because it would interrupt the player.
        if (isInside && InputMgr.instance.mainHeroState == InputMgr.enMainHeroState.ManualMove)
            UISelectTower.Show(Transform.Position, new XUIEventCallback(this, _ => SetOccupied(true)),
                new XUIEventCallback(this, ShowWreck));
        else if (!isInside && buildingID.StartsWith("TowerPos", StringComparison.Ordinal))
            UIMgr.instance.CloseUI(UISelectTower.Screen);
    }

    private void SetOccupied(bool isTaken)
    {
        isHasBuilding = isTaken;
        Object.Find("mark")?.SetActive(!isTaken);
    }

    private void ShowWreck(JsonTree ps) =>
        deathObj = GlobalManager.CreateTemplate(GlobalManager.sceneRoot, "tower_death", Transform.Position,
            Quaternion.Identity);
}
