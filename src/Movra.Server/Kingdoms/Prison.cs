using System.Text.Json.Nodes;
using Shell.Pb3;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>The prison in which a lord holds the lords he has captured.</summary>
internal sealed class Prison(Player captor)
{
    public const string BuildingType = "B25";

    /// <summary>The lords who are in the prison now.</summary>
    public List<Prisoner> Prisoners =>
        [.. Tx.Sql.Column<long>(
            "SELECT id FROM players WHERE CAST(data ->> '$.lord.jail.uid' AS INTEGER) = @0", captor.Id)
            .Select(Tx.GetPlayer).Where(static lord => lord.LordState == LordState.Prison)
            .Select(static lord => new Prisoner(lord))];

    private Transaction Tx => captor.Tx;

    public void Imprison(Player lord)
    {
        new Prisoner(lord).BeginImprisonment(captor);
        Captives.Add(captor, lord);
        captor.Data["jail_num"] = captor.Data.Int("jail_num") + 1;
        PushCount();
        if (captor.IsNpc && !lord.IsNpc)
            NpcActivities.ScheduleReaction(Tx, nameof(Prisoner.SeededLordAsks), lord.Id);
    }

    /// <summary>Releases all prisoners and informs their clients.</summary>
    public void ReleaseAll()
    {
        foreach (var prisoner in Prisoners)
        {
            prisoner.Release(captor);
            prisoner.PushState();
        }
        UpdateCount();
    }

    /// <summary>
    /// Updates everything that depends on the prisoners: the captor's count, his buffs and his castle on the map.
    /// </summary>
    /// <param name="notifyCaptor">Whether to send the count to the captor's client. This isn't necessary if that client
    /// has asked to release or execute a prisoner, because it then updates the count by itself.</param>
    public void UpdateCount(bool notifyCaptor = true)
    {
        var prisoners = Prisoners;
        captor.Data["jail_num"] = prisoners.Count;
        Captives.Replace(captor, prisoners.Select(static prisoner => prisoner.Player));
        if (notifyCaptor)
            PushCount();
        Tx.Cells.MarkChanged(captor.Place);
    }

    /// <summary>Pushes the number of prisoners to the captor's client, which then updates its prison screens.</summary>
    public void PushCount() =>
        Tx.Pushes.ToPlayer(captor.Id, AckJailCaptureLord, new JsonObject { ["num"] = captor.Data.Int("jail_num") });

    /// <summary>Updates the prison's position in the prisoners' records after the captor's castle has moved.</summary>
    public void UpdatePlace(Place place)
    {
        foreach (var prisoner in captor.Data.Int("jail_num") > 0 ? Prisoners : [])
        {
            var record = prisoner.Record;
            (record["k"], record["x"], record["y"]) = (place.Kingdom, place.X, place.Y);
            prisoner.Player.PushValue("lord.jail");
        }
    }
}
