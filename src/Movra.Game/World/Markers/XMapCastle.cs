namespace Movra.Game;

/// <summary>A lord's castle, with his name in the colour of his side and icons for the castle's state.</summary>
public sealed class XMapCastle : XMapItem
{
    private const int LastPlainLevel = 30, LevelsPerStar = 10, Smokes = 1, Burns = 2;

    private bool IsOwn => info.GetString("uid") == ZubPropController.uidk;

    public override void SetItem(JsonTree data)
    {
        var level = data.GetInt("lv");
        ShowSprite("castle", StringPool.Get(WorldController.GetCastleTileID(level)));
        var (colour, kingdom) = GetNameStyle(data);
        Child<XPlayerName>("XPlayerName").SetName(data.GetString("uN"), gs_name: data.GetString("gN"), k: kingdom);
        Child<XPlayerName>("XPlayerName").SetTextColor(colour);
        FitName();
        Child<Label>("lv").Text = StringPool.Get(
            Show("starlv", level > LastPlainLevel) ? (level - LastPlainLevel) / LevelsPerStar : level);
        Show("protect", IsInFuture(data.GetInt("info.shield")));
        Show("peace", IsInFuture(data.GetInt("info.peace")));
        ShowFire(data.GetInt("info.attack") == Burns, data.GetInt("info.attack") == Smokes);
        Show("jail", data.GetInt("info.jail") > 0);
        ShowSprite("title",
            data.GetInt("info.title") is >= 1 and var title ? StringPool.Get($"kingdom_title_{title}") : null);
        ShowSprite("hallow",
            data.GetString("info.hallowId") is { Length: > 0 } hallow
            ? StringPool.Get($"kingdom_title_{hallow}") : null);
        Show("topIcons", Child("jail")!.ActiveSelf || Child("title")!.ActiveSelf || Child("hallow")!.ActiveSelf);
        ShowCountry(data.GetString("info.countryCode"));
        if (Show("ContainerAutograph", data.GetString("info.signature") != ""))
            ShowPlayerText("labelAutograph", "btn_trans", data.GetString("info.signature"));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Player.GetPropController().SetPropertyChangeEventListener("lord.country_code", this, _ =>
        {
            if (IsOwn)
                ShowCountry(Player.GetPropController().GetString("lord.country_code"));
        });
    }

    protected override void OnTap() => UIPlayerCastle.Show(info);

    /// <summary>
    /// Returns the colour of the name, and the kingdom that is shown before the name in a cross-server war (0 for
    /// none).
    /// </summary>
    private (string Colour, int Kingdom) GetNameStyle(JsonTree data)
    {
        if (IsOwn || IsOwnAlliance(data.GetString("gid")))
            return (IsOwn ? MapColors.Own : MapColors.Ally, 0);
        if (MapColors.IsAncientFoe(data.GetInt("ancientPrePosKid")))
            return (MapColors.Foe, 0);
        var ownKingdom = Player.GetCrossWarController().GetWarKingdomOnMap();
        var originKingdom = data.GetInt("info.crossKid") is not 0 and var visitor ? visitor : data.GetInt("k");
        return data.GetInt("k") != PlayerInfo.k_lord || ownKingdom == 0 || originKingdom == ownKingdom
            ? (MapColors.Other, 0)
            : (MapColors.Foe, originKingdom);
    }
}
