using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Who is king: the lord who led the garrison when the great wonder was last won.</summary>
internal static class Throne
{
    public const int KingsTitle = 1;

    private const int KingsKept = 50;

    /// <summary>0 for none.</summary>
    public static long KingOf(Turn turn, int kingdom) => turn.Fact("thrones").Number($"{kingdom}.reign.king");

    /// <summary>What lasts as long as one reign. Its "bound" is its number.</summary>
    public static JsonObject Reign(Turn turn, int kingdom) => turn.Fact("thrones").Need($"{kingdom}.reign");

    public static JsonArray Kings(Turn turn, int kingdom) =>
        turn.Fact("thrones").At($"{kingdom}.kings")?.AsArray() ?? [];

    public static void Crown(Player king)
    {
        var turn = king.Turn;
        var former = KingOf(king.Turn, king.Place.Kingdom);
        Begin(turn, LordSummary.Of(king));
        if (former != king.Id && turn.FindPlayer(former) is { } deposed)
            SetTitle(deposed, 0);
        foreach (var feature in Feature.All)
            feature.OnCrowned(king, former);
        SetTitle(king, KingsTitle);
    }

    /// <summary>Notes a new reign, without loading its lord.</summary>
    public static void Begin(Turn turn, LordSummary king)
    {
        var kingdom = king.Place.Kingdom;
        var date = DateTimeOffset.FromUnixTimeSeconds(turn.Now);
        var throne = turn.Fact("thrones").Need($"{kingdom}");
        var bound = Reign(turn, kingdom).Int("bound") + 1;
        throne["reign"] = new JsonObject { ["king"] = king.Id, ["bound"] = bound };
        var kings = (throne["kings"] ??= new JsonArray()).AsArray();
        kings.Add(new JsonObject
        {
            ["bound"] = bound, ["name"] = king.Name, ["head"] = king.Looks.Text("head"),
            ["keys"] = new JsonArray(Alliance.Find(turn, king.Alliance)?.Name ?? "", $"{date:yyyy-MM-dd}"),
        });
        if (kings.Count > KingsKept)
            kings.RemoveAt(0);
    }

    /// <summary>
    /// Who settles in another kingdom loses his title, and a king his throne, which then stays empty: the titles that
    /// he has given end.
    /// </summary>
    public static void Leave(Player lord, int kingdom)
    {
        if (KingOf(lord.Turn, kingdom) == lord.Id)
        {
            Reign(lord.Turn, kingdom)["king"] = 0;
            Court.Revoke(lord.Turn, kingdom);
        }
        if (lord.Data.Int("lord.titleId") != 0)
            SetTitle(lord, 0);
    }

    public static void SetTitle(Player lord, int title)
    {
        lord.Data.Set("lord.titleId", title);
        lord.Recount();
        lord.Turn.Cells.Touch(lord.Place);
        lord.Turn.Pushes.ToPlayer(lord.Id, AckKingdomTitleId, new JsonObject { ["KindomTitleId"] = title });
    }
}
