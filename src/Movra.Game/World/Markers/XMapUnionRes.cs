namespace Movra.Game;

/// <summary>A mine that produces resources for the alliance on whose land it lies.</summary>
public sealed class XMapUnionRes : XMapItem
{
    public override void SetItem(JsonTree data)
    {
        ShowSprite("gImg", data.GetString("info.gImg"));
        ShowLevel();
    }

    protected override void OnTap() => Object.GetComponentInParent<UIWorldMap>()!.OpenCell(info);
}
