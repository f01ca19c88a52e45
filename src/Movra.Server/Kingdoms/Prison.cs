using System.Text.Json.Nodes;
using Shell.Pb3;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Where a lord holds others.</summary>
internal sealed class Prison(Player captor)
{
    public const string Type = "B25";

    /// <summary>Those whom he holds as of now.</summary>
    public List<Prisoner> Prisoners =>
        [.. Tx.Sql.Column<long>(
            "SELECT id FROM players WHERE CAST(data ->> '$.lord.jail.uid' AS INTEGER) = @0", captor.Id)
            .Select(Tx.PlayerOf).Where(static held => held.LordState == LordState.Prison)
            .Select(static held => new Prisoner(held))];

    private Transaction Tx => captor.Tx;

    public void Take(Player lord)
    {
        new Prisoner(lord).BeginAt(captor);
        Captives.Add(captor, lord);
        captor.Data["jail_num"] = captor.Data.Int("jail_num") + 1;
        Tell();
        if (captor.IsNpc && !lord.IsNpc)
            NpcActivities.ScheduleReaction(Tx, nameof(Prisoner.SeededLordAsks), lord.Id);
    }

    /// <summary>Behind a shield nobody holds others.</summary>
    public void ReleaseAll()
    {
        foreach (var prisoner in Prisoners)
        {
            prisoner.Release(captor);
            prisoner.TellFate();
        }
        Count();
    }

    /// <summary>Counts the prisoners anew, for the map too.</summary>
    /// <param name="isTold">Whether his client hears of it; one that has let a prisoner go counts by itself.</param>
    public void Count(bool isTold = true)
    {
        var prisoners = Prisoners;
        captor.Data["jail_num"] = prisoners.Count;
        Captives.Replace(captor, prisoners.Select(static prisoner => prisoner.Player));
        if (isTold)
            Tell();
        Tx.Cells.MarkChanged(captor.Place);
    }

    /// <summary>His client then reads its open pages anew.</summary>
    public void Tell() =>
        Tx.Pushes.ToPlayer(captor.Id, AckJailCaptureLord, new JsonObject { ["num"] = captor.Data.Int("jail_num") });

    /// <summary>The prisoners come with the castle.</summary>
    public void MoveTo(Place place)
    {
        foreach (var prisoner in captor.Data.Int("jail_num") > 0 ? Prisoners : [])
        {
            var record = prisoner.Record;
            (record["k"], record["x"], record["y"]) = (place.Kingdom, place.X, place.Y);
            prisoner.Player.PushValue("lord.jail");
        }
    }
}
