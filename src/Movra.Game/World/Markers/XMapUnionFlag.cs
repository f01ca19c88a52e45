namespace Movra.Game;

/// <summary>A flag that extends an alliance's land.</summary>
public sealed class XMapUnionFlag : XMapItem
{
    public override void SetItem(JsonTree data)
    {
        ShowBuildingFx(data);
        ShowBurnOrDamageFx(data);
        ShowTile(MAP_TP.GUILD_FLAG, 0);
        ShowBuildingName(ZubUnionController.GetUnionBuildingName(data.GetString("info.buildId")),
            GlobalManager.SELF_IN_ANCIENT && MapColors.IsAncientFoe(data.GetInt("info.gKid")));
        ShowSprite("gflag", data.GetString("createGImg"));
    }

    protected override void OnTap() => Object.GetComponentInParent<UIWorldMap>()!.OpenCell(info);
}
