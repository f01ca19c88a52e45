namespace Movra.Game;

/// <summary>An alliance's fort.</summary>
public sealed class XMapUnionBase : XMapItem
{
    public override void SetItem(JsonTree data)
    {
        ShowBuildingFx(data);
        ShowBurnOrDamageFx(data);
        ShowTile(MAP_TP.GUILD_BASE, 0);
        ShowBuildingName(
            ZubUnionController.GetUnionBuildingName(data.GetString("info.buildId")),
            MapColors.IsAncientFoe(data.GetInt("info.gKid")));
        ShowSprite("gImg", data.GetString("createGImg"));
        ShowCountry(data.GetString("gCountryCode"));
    }

    protected override void OnTap() => Object.GetComponentInParent<UIWorldMap>()!.OpenCell(info);
}
