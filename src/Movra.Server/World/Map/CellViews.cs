using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Converts cells to JSON for clients. A cell's data may contain two objects with extra fields: "info" is merged into
/// the "info" of <see cref="GetRecord"/>, and "detail" into the details of <see cref="GetDetails"/>. Numbers that the
/// protocol declares as strings must be strings in "info".
/// </summary>
internal sealed partial class CellViews(Transaction tx)
{
    private const int Active = 2, FullLife = 100;

    /// <summary>Returns the id by which clients know a cell's resource, monster, lair or wonder.</summary>
    public static string IdOf(Cell cell) =>
        cell.Data.Text("id") is { Length: > 0 } id ? id
        : cell.Kind == CellKind.Lair ? $"lair{cell.Data.Int("type")}_{cell.Data.Int("lv")}"
        : cell.Data.Text("type");

    /// <summary>Returns the distance as marches count it: rows are half as far apart as columns.</summary>
    public static int Distance(Place from, Place to) => (int)double.Hypot(from.X - to.X, from.Y / 2 - to.Y / 2);

    /// <summary>Returns the row of a wonder in its kingdom's table.</summary>
    public JsonNode? WonderRow(Cell cell) =>
        tx.Tables[tx.Tables["kingdoms"].Text($"{cell.Place.Kingdom}.wonders")][IdOf(cell)];

    /// <summary>Returns the localisation key of the name of a cell that belongs to no lord.</summary>
    public string NameOf(Cell cell) => cell.Kind switch
    {
        CellKind.Wonder => WonderRow(cell).Text("name_key"),
        CellKind.Lair => IdOf(cell),
        CellKind.Resource when cell.AllianceId == 0 => "res_point_" + IdOf(cell),
        CellKind.Resource or CellKind.Fort or CellKind.Flag =>
            tx.Tables["union_build"][cell.Data.Text("info.buildId")].Text("id_key"),
        _ => "map_type_0",
    };

    /// <summary>Returns 1 while a wonder is open for attack, else 0.</summary>
    public int WonderState(Cell cell) => Wonder.Of(tx, cell).IsOpen ? 1 : 0;

    /// <summary>Returns how much of a resource is left.</summary>
    public int AmountLeft(Cell cell) =>
        (int?)cell.Data["num"] ?? tx.Tables["deposits"].Int($"{cell.Data.Int("type")}.{cell.Data.Int("lv")}");

    public JsonObject GetRecord(Cell cell)
    {
        var info = new JsonObject { ["id"] = IdOf(cell) };
        var record = PositionRecord(cell);
        record["lv"] = cell.Data.Int("lv");
        record["info"] = info;
        var lord = cell.OwnerId == 0 ? null : tx.Lords.Find(cell.OwnerId);
        if (lord != null)
            (record["uid"], record["uN"]) = (lord.Uidk, lord.Name);
        if (Alliance.Find(tx, lord?.AllianceId ?? cell.AllianceId) is { } alliance)
            (record["gid"], record["gN"]) = (alliance.Id.ToString(), alliance.Tag);
        if (Alliance.Find(tx, cell.AllianceId) is { } holder)
        {
            (record["createGid"], record["createGName"], record["createGSName"]) =
                (holder.Id.ToString(), holder.Name, holder.Tag);
            (record["createGImg"], info["gImg"]) = (BannerOf(holder), BannerOf(holder));
            record["gCountryCode"] = holder.Data.Text("settings.country_code");
            (info["gKid"], info["isActivity"]) = (holder.Kingdom, Active);
            if (Territory.IsAncientRealm(tx, cell.Place.Kingdom))
                (record["ancientPrePosKid"], info["colorId"]) =
                    ($"{holder.Kingdom}", AncientRealm.ColourOf(tx, holder.Kingdom));
        }

        switch (cell.Kind)
        {
            case CellKind.Castle when lord != null:
                (record["lv"], info["countryCode"]) = (lord.Castle, lord.Looks.Text("country_code"));
                info.Merge(lord.Looks.Tree("signs") ?? []);
                if (lord.Looks.Int("titleId") is > 0 and var title)
                    info["title"] = $"{title}";
                AddHomeKingdom(lord, record, info);
                break;
            case CellKind.Resource:
                info["num"] = AmountLeft(cell);
                break;
            case CellKind.Monster:
                info["type"] = IdOf(cell);
                info["hp"] = FullLife;
                break;
            case CellKind.Wonder:
                info["type"] = WonderRow(cell).Text("type");
                info.Merge(Wonder.Of(tx, cell).GetTimes("state"));
                break;
        }
        info.Merge(cell.Data.Tree("info") ?? []);
        return record;
    }

    /// <summary>
    /// Adds the home kingdom of a lord who is in another kingdom. Clients use it to tell friend from foe.
    /// </summary>
    /// <param name="realmRecord">Receives the home kingdom if the lord is in the ancient realm.</param>
    /// <param name="warRecord">Receives the home kingdom if the lord is in any other foreign kingdom.</param>
    public void AddHomeKingdom(LordSummary lord, JsonObject realmRecord, JsonObject warRecord)
    {
        if (Territory.IsAncientRealm(tx, lord.Place.Kingdom))
            realmRecord["ancientPrePosKid"] = $"{lord.HomeKingdom}";
        else if (lord.HomeKingdom != lord.Place.Kingdom)
            warRecord["crossKid"] = $"{lord.HomeKingdom}";
    }

    private static JsonObject PositionRecord(Cell cell) =>
        new() { ["k"] = cell.Place.Kingdom, ["x"] = cell.Place.X, ["y"] = cell.Place.Y, ["tp"] = (int)cell.Kind };

    private static string BannerOf(Alliance alliance) => alliance.Data.Text("settings.g_img");
}
