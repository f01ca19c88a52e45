namespace Movra.Game;

/// <summary>
/// A point where a tower can be built. Opens the screen for choosing a tower when the player steers the hero there.
/// </summary>
public sealed class TowerSpawnPos : HeroTrigger
{
    private bool isHasBuilding;
    private SceneObject? deathObj;

    /// <summary>
    /// If this begins with "TowerPos", the screen for choosing a tower closes when the hero leaves the point.
    /// </summary>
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
        // Only open the screen while the player steers the hero. A hero who works by himself passes such points by
        // chance.
        if (isInside && InputMgr.instance.mainHeroState == InputMgr.enMainHeroState.ManualMove)
            UISelectTower.Show(Transform.Position, new XUIEventCallback(this, _ => SetOccupied(true)),
                new XUIEventCallback(this, ShowWreck));
        else if (!isInside && buildingID.StartsWith("TowerPos", StringComparison.Ordinal))
            UIMgr.instance.CloseUI(UISelectTower.Screen);
    }

    private void SetOccupied(bool isOccupied)
    {
        isHasBuilding = isOccupied;
        Object.Find("mark")?.SetActive(!isOccupied);
    }

    private void ShowWreck(JsonTree parameters) =>
        deathObj = GlobalManager.CreateTemplate(GlobalManager.sceneRoot, "tower_death", Transform.Position,
            Quaternion.Identity);
}
