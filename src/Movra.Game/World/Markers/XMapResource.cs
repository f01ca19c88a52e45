namespace Movra.Game;

/// <summary>
/// A cell with resources. An icon shows on whose side its gatherer is. After a search, the cell also shows how much is
/// left.
/// </summary>
public sealed class XMapResource : XMapItem
{
    public override void SetItem(JsonTree data)
    {
        ShowBuildingFx(data);
        var (kind, gatherer) = (data.GetInt("info.id"), data.GetString("uid"));
        var isAllianceMine = WorldController.IsUnionRes((ResType)kind);
        ShowTile(MAP_TP.RES, kind);
        ShowSprite("yield", WorldController.GetResIcon(kind));
        ShowLevel();
        Show("lvBg", !isAllianceMine);
        if (Show("namePlate", isAllianceMine))
        {
            ShowBuildingName(Localization.Get(StringPool.Get($"res_point_{kind}")), false);
            ShowSprite("gImg", data.GetString("createGImg"));
        }
        ShowSprite("occupied", isAllianceMine || gatherer == "" ? null
            : gatherer == ZubPropController.uidk ? "image_Gwofang"
            : IsOwnAlliance(data.GetString("gid")) ? "image_Gmengyou" : "image_Gfeimengyou");
        var isFound = World.searchPos == new Vector2(pos.X, pos.Y);
        if (isFound)
            World.searchPos = Vector2.Zero;
        ShowResInfo(isFound || Child("resInfo")!.ActiveSelf);
    }

    public override void SetPos(int x, int y)
    {
        base.SetPos(x, y);
        ShowResInfo(false);
    }

    /// <summary>Shows or hides the amount of resources that is left.</summary>
    public void ShowResInfo(bool isShown)
    {
        if (!Show("resInfo", isShown))
            return;
        Child<Label>("resNum").Text = info.GetInt("info.num").ToString("N0", CultureInfo.InvariantCulture);
        ShowSprite("resIcon", WorldController.GetResIcon(info.GetInt("info.id")));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        GlobalManager.main_actor?.GetEventController()!.SetEventListener(
            CommonEventName.FindResGrid, this, e => ShowResInfo((e.ps.GetInt("pos.x"), e.ps.GetInt("pos.y")) == pos));
    }

    /// <summary>
    /// Opens the cell's panel. The panel of an alliance's mine depends on whether the mine is still being built.
    /// </summary>
    protected override void OnTap()
    {
        if (WorldController.IsUnionRes((ResType)info.GetInt("info.id")))
            Object.GetComponentInParent<UIWorldMap>()!.OpenCell(info);
        else
            UIWorldResourcesMine.Show(info);
    }
}
