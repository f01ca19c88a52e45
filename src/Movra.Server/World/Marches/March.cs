using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// An army outside its city. <see cref="Marches"/> moves it; changes of <see cref="Data"/> are saved with the turn.
/// </summary>
internal sealed partial class March(Turn turn, long id, JsonObject data) : ISaved
{
    private string _stored = data.ToJsonString();

    public Turn Turn => turn;

    public long Id => id;

    /// <summary>
    /// Its kind may keep here what it needs. The tree "queue" is laid over the entry of its lord's queue.
    /// </summary>
    public JsonObject Data => data;

    public long Owner => data.Number("owner");

    public Player Lord => turn.PlayerOf(Owner);

    public MarchType Type => (MarchType)data.Int("type");

    public MarchKind Kind => MarchKind.Named(data.Text("kind"));

    public Leg Leg => (Leg)data.Int("leg");

    /// <summary>The corners of its way, from the castle to the target.</summary>
    public List<Place> Route => [.. data.Text("route").Split(' ').Select(Place.Parse)];

    public Place Target => Route[^1];

    /// <summary>The lord who was at the target when it set out; 0 for none.</summary>
    public long Victim => data.Number("victim");

    /// <summary>Whether that lord is still there.</summary>
    public bool HasTarget => turn.Cells.At(Target).Owner == Victim;

    /// <summary>When its leg or stay began.</summary>
    public long Start => data.Number("start");

    /// <summary>When its leg or stay ends; 0 for a stay without an end.</summary>
    public long End => data.Number("end");

    /// <summary>The rally that it belongs to; empty for none.</summary>
    public string MassId
    {
        get => data.Text("mass");
        set => data["mass"] = value;
    }

    /// <summary>Whether its lord had troops at the target when it set out.</summary>
    public bool IsSupply => data.Int("supply") == 1;

    public Army Army
    {
        get => Army.Read(data["army"]);
        set => data["army"] = value.Formation();
    }

    /// <summary>Goods by id, which its lord gets when it is home.</summary>
    public JsonObject Load => data.Need("load");

    /// <summary>Whether clients have to hear of it at the end of the turn.</summary>
    public bool HasChanged { get => field || data.ToJsonString() != _stored; private set; }

    public void Carry(IEnumerable<(string Id, long Amount)> goods)
    {
        foreach (var (good, amount) in goods.Where(entry => entry.Amount > 0))
            Load[good] = Load.Number(good) + amount;
    }

    public void Save()
    {
        if (data.ToJsonString() is var now && now == _stored)
            return;
        _stored = now;
        HasChanged = true;
        if (Leg == Leg.Ended)
        {
            turn.Rows.Run("DELETE FROM marches WHERE id = @0", id);
            return;
        }
        var route = Route;
        turn.Rows.Run(
            "INSERT OR REPLACE INTO marches VALUES (@0, @1, @2, @3, @4, @5, @6, @7, @8, @9, @10, @11, @12, @13)",
            id, Owner, Victim, (int)Type, (int)Leg, MassId, route[^1].Kingdom, route[^1].X, route[^1].Y,
            route.Min(at => at.X), route.Max(at => at.X), route.Min(at => at.Y), route.Max(at => at.Y), now);
    }
}
