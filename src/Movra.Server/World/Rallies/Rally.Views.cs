using System.Text.Json.Nodes;

namespace Movra.Server;

// JSON for clients: the list of rallies.
internal sealed partial class Rally
{
    /// <summary>Returns the rallies that an alliance leads and those against it.</summary>
    public static JsonObject ListOf(Transaction tx, long allianceId) => new()
    {
        ["massList"] = new JsonArray(
            [.. All(tx).Where(rally => allianceId != 0
                && (rally.AllianceId == allianceId || rally.EnemyAllianceId == allianceId))
                .Select(rally => rally.GetDetails(allianceId))]),
    };

    /// <summary>
    /// Returns the rally as one alliance sees it: the attacked alliance sees its own defenders instead of the rally's
    /// soldiers.
    /// </summary>
    private JsonObject GetDetails(long viewerAllianceId)
    {
        var publisher = Leader.MemberView();
        var target = Tx.Cells.At(Target);
        var isOwn = viewerAllianceId == AllianceId;
        publisher.Merge(new JsonObject
        {
            ["gId"] = $"{AllianceId}", ["startTime"] = Leader.Start, ["endTime"] = Leader.End,
            ["isGo"] = IsGathering ? 0 : 1,
            ["lastTime"] = Plan.Long("seconds"), ["onTime"] = Plan.Int("on_time"), ["total"] = Plan.Long("total"),
        });
        foreach (var secret in isOwn ? [] : (string[])["soldier", "hero", "sum", "lord"])
            publisher.Remove(secret);
        return new JsonObject
        {
            ["massId"] = Id, ["publisher"] = publisher, ["beAttack"] = GetTargetDetails(target),
            ["participant"] =
                new JsonArray([.. (isOwn ? MemberArmies : Defenders()).Select(march => march.MemberView())]),
        };
    }

    private JsonObject GetTargetDetails(Cell target)
    {
        var (foe, lord) = (Alliance.Find(Tx, EnemyAllianceId), Tx.Lords.Find(target.OwnerId));
        var view = new JsonObject
        {
            ["k"] = Target.Kingdom, ["x"] = Target.X, ["y"] = Target.Y, ["gId"] = foe == null ? ""
                : $"{EnemyAllianceId}",
            ["gName"] = foe?.Name ?? "", ["SgName"] = foe?.Tag ?? "", ["uid"] = lord?.Uidk ?? "",
            ["name"] = lord?.Name ?? "", ["head"] = lord?.Looks.Text("head") ?? "",
        };
        view.Merge(target.Kind switch
        {
            CellKind.Lair => new JsonObject { ["bossId"] = CellViews.IdOf(target), ["bossLv"] = target.Data.Int("lv") },
            CellKind.Wonder => new JsonObject { ["wonder"] = CellViews.IdOf(target),
                ["total"] = Wonder.Of(Tx, target).Capacity },
            CellKind.Castle => new JsonObject { ["total"] = new Embassy(Tx.GetPlayer(target.OwnerId)).Limit },
            _ when Site.Of(Tx, target) is { } site => new JsonObject
            {
                ["buildId"] = site.BuildId, ["flagState"] = (int)site.State,
                ["total"] = site.Row.Long("soldiers_limit"),
            },
            _ => [],
        });
        return view;
    }
}
