namespace Movra.Game;

/// <summary>
/// The crystal hall in the city. A bubble appears above it while there are crystals to set or to combine.
/// </summary>
public sealed class TreasureItem : SceneItem
{
    private const string Node = "crystal";

    public override void ShowMenuBtn() => UITreasure.Show(null);

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnRedPoints(Node);
    }

    protected override void ShowTips() =>
        ShowTip("TipBg", RedPoints.IsNeedHandle(Node) ? "crystal" : null, ShowMenuBtn);
}
