namespace Movra.Game;

/// <summary>The camp of an army that occupies a cell.</summary>
public sealed class XMapHold : XMapItem
{
    protected override string TapTarget => "icon";

    public override void SetItem(JsonTree data) => ShowTile(MAP_TP.HOLD, 0);

    protected override void OnTap() => UIMapBlockStationedInfo.Show(info);
}
