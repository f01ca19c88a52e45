using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>The refuge, where soldiers and the lord can hide for a time. Meanwhile they count as away.</summary>
internal sealed class Refuge(Player player)
{
    private const string DataKey = "shelter_data";

    public bool IsInUse => player.Data[DataKey] != null;

    /// <summary>The time at which those who hide return; 0 while nobody hides.</summary>
    public long End => player.Data[DataKey].Long("end_time");

    /// <param name="lord">Above 0 if the lord hides too.</param>
    /// <param name="durationId">The id of the table row with the chosen duration.</param>
    public void Hide(IReadOnlyCollection<(string Id, long Amount)> soldiers, int lord, string durationId, long seconds)
    {
        foreach (var (id, count) in soldiers)
            player.SendOutSoldiers(id, count);
        player.Data[DataKey] = new JsonObject
        {
            ["soldier"] = soldiers.ToTree(),
            ["lord"] = lord,
            ["time_id"] = durationId,
            ["end_time"] = player.Now + seconds,
        };
        if (lord > 0 && player.LordState == LordState.Normal)
            player.LordState = LordState.Shelter;
    }

    /// <summary>Returns the hidden soldiers and the lord to the city.</summary>
    public void Leave()
    {
        foreach (var (id, count) in player.Data[DataKey].At("soldier").Amounts())
            player.SendOutSoldiers(id, -count);
        player.Data.Remove(DataKey);
        if (player.LordState == LordState.Shelter)
            player.LordState = LordState.Normal;
    }

    public void CatchUp()
    {
        if (player.Data[DataKey] is not { } hidden || End > player.Now)
            return;
        Leave();
        player.PushArmy(new Army([.. hidden["soldier"].Amounts()], [], HasLord: true), MarchPhase.Ended);
        player.PushValue(DataKey);
    }
}
