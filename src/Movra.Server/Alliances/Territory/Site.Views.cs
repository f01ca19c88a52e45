using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Views: a building in the forms that clients read.
internal sealed partial class Site
{
    private const int NotGathering = 1, Gathering = 2;

    /// <summary>Returns the building's entry in the list of its alliance's buildings.</summary>
    public JsonObject GetAllianceEntry()
    {
        var info = StatusFields();
        (info["k"], info["x"], info["y"], info["mapTp"]) = (Place.Kingdom, Place.X, Place.Y, (int)Kind);
        (info["alterTime"], info["firstFinishTime"]) = (_cell.Data.Long("info.setTime"), Data.Long("finished"));
        info["gid"] = $"{HolderId}";
        info["showPlus"] = HolderId == BuilderId ? 1 : 0;
        if (Kind == CellKind.Resource)
            (info["id"], info["marginNum"], info["mapResDetail"]) =
                (Row.Int("p_type"), UnclaimedAmount, StatusFields());
        else
            info["id"] = BuildId;
        return info;
    }

    /// <summary>
    /// Returns the building's record without its armies, which only the alliance that holds it may see.
    /// </summary>
    public JsonObject GetPublicView() =>
        new() { [Kind == CellKind.Resource ? "groupResourceInfo" : "flagInfo"] = GetAllianceEntry() };

    /// <summary>Returns the building's record, with its armies if the viewer's alliance holds it.</summary>
    public JsonObject View(long viewerAlliance)
    {
        var view = GetPublicView();
        (view["k"], view["x"], view["y"]) = (Place.Kingdom, Place.X, Place.Y);
        if (viewerAlliance != HolderId || Armies is not [var publisher, .. var others])
            return view;
        (view["publisher"], view["participant"]) =
            (publisher.MemberView(), new JsonArray([.. others.Select(march => march.MemberView())]));
        view.Set("publisher.total", Row.Long("soldiers_limit"));
        return view;
    }

    /// <summary>Returns what the building adds to the details of its cell.</summary>
    /// <param name="viewerCastle">The position of the viewer's castle.</param>
    public JsonObject GetDetails(Place viewerCastle)
    {
        var detail = StatusFields();
        var builder = Alliance.Find(Tx, BuilderId)!;
        (detail["createGid"], detail["createGName"], detail["createGSName"]) =
            ($"{BuilderId}", builder.Name, builder.Tag);
        detail["oKid"] = builder.Kingdom;
        if (Kind != CellKind.Resource)
            return detail;
        var gatherers = Gatherers;
        (detail["memberNum"], detail["groupCollectState"]) = (gatherers.Count, NotGathering);
        detail["collectMember"] = new JsonArray([.. gatherers.Select(march => new JsonObject
        {
            ["collectNum"] = march.Data.Long("aim"), ["collectStartTime"] = march.Start,
            ["collectEndTime"] = march.End,
        })]);
        if (gatherers.Find(march => march.Lord.Place == viewerCastle) is { } own)
        {
            (detail["groupCollectState"], detail["collectNum"]) = (Gathering, own.Data.Long("aim"));
            (detail["startTime"], detail["endTime"], detail["weight"]) =
                ($"{own.Start}", $"{own.End}", $"{own.Army.Capacity(own.Lord)}");
        }
        return detail;
    }

    private JsonObject StatusFields() => new()
    {
        ["buildId"] = BuildId, ["status"] = (int)State, ["hp"] = (long)Hp, ["maxHp"] = MaxHp,
        ["buildLastTime"] = BurnSpeed > 0 ? SmoulderSeconds : SecondsLeft, ["burnSpeed"] = BurnSpeed,
        ["isActivity"] = IsActive ? Active : Inactive, ["clearTime"] = $"{Data.Long("clear")}",
    };

    private void PushView(long formerHolder)
    {
        foreach (var alliance in new[] { BuilderId, HolderId, formerHolder }.Distinct())
            Tx.Pushes.ToAlliance(alliance, AckGroupBuildView, View(alliance));
    }
}
