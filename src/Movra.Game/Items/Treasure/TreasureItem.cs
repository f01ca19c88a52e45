namespace Movra.Game;

/// <summary>
/// The crystal hall in the city. A bubble appears above the building while crystals can be socketed or combined.
/// </summary>
public sealed class TreasureItem : SceneItem
{
    private const string RedPointNode = "crystal";

    public override void ShowMenuBtn() => UITreasure.Show(null);

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnRedPoints(RedPointNode);
    }

    protected override void ShowTips() =>
        ShowTip("TipBg", RedPoints.IsNeedHandle(RedPointNode) ? "crystal" : null, ShowMenuBtn);
}
