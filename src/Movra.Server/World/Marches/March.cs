using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// An army outside its city. <see cref="Marches"/> moves it; the transaction saves changes to <see cref="Data"/>.
/// </summary>
internal sealed partial class March(Transaction tx, long id, JsonObject data) : ISaveable
{
    private string _savedJson = data.ToJsonString();

    public Transaction Tx => tx;

    public long Id => id;

    /// <summary>
    /// The stored data, to which the march's handler may add its own. The object "queue" is merged into the march's
    /// entry in its lord's queue.
    /// </summary>
    public JsonObject Data => data;

    public long OwnerId => data.Long("owner");

    public Player Lord => tx.GetPlayer(OwnerId);

    public MarchType Type => (MarchType)data.Int("type");

    public MarchHandler Handler => MarchHandler.Named(data.Text("kind"));

    public MarchPhase Phase => (MarchPhase)data.Int("leg");

    /// <summary>The points of the route: the castle, the checkpoints on the way and the target.</summary>
    public List<Place> Route => [.. data.Text("route").Split(' ').Select(Place.Parse)];

    public Place Target => Route[^1];

    /// <summary>The id of the lord who was at the target when the march set out; 0 for none.</summary>
    public long TargetLordId => data.Long("victim");

    /// <summary>Whether <see cref="TargetLordId"/> is still at the target.</summary>
    public bool IsTargetLordThere => tx.Cells.At(Target).OwnerId == TargetLordId;

    /// <summary>When the current leg or stay began.</summary>
    public long Start => data.Long("start");

    /// <summary>When the current leg or stay ends; 0 for a stay without an end.</summary>
    public long End => data.Long("end");

    /// <summary>The id of the rally that the march belongs to; empty for none.</summary>
    public string RallyId
    {
        get => data.Text("mass");
        set => data["mass"] = value;
    }

    /// <summary>Whether the march's lord already had troops at the target when it set out.</summary>
    public bool JoinsOwnTroops => data.Int("supply") == 1;

    public Army Army
    {
        get => Army.Read(data["army"]);
        set => data["army"] = value.ToFormation();
    }

    /// <summary>
    /// The goods that the army carries: amounts by item id. The lord receives them when the army is home.
    /// </summary>
    public JsonObject Cargo => data.GetOrAdd("load");

    /// <summary>Whether the march has changed in this transaction, so that clients need an update.</summary>
    public bool HasChanged { get => field || data.ToJsonString() != _savedJson; private set; }

    public void AddCargo(IEnumerable<(string Id, long Amount)> goods)
    {
        foreach (var (good, amount) in goods.Where(entry => entry.Amount > 0))
            Cargo[good] = Cargo.Long(good) + amount;
    }

    public void Save()
    {
        if (data.ToJsonString() is var json && json == _savedJson)
            return;
        _savedJson = json;
        HasChanged = true;
        if (Phase == MarchPhase.Ended)
        {
            tx.Sql.Run("DELETE FROM marches WHERE id = @0", id);
            return;
        }
        var route = Route;
        tx.Sql.Run(
            "INSERT OR REPLACE INTO marches VALUES (@0, @1, @2, @3, @4, @5, @6, @7, @8, @9, @10, @11, @12, @13)",
            id, OwnerId, TargetLordId, (int)Type, (int)Phase, RallyId, route[^1].Kingdom, route[^1].X, route[^1].Y,
            route.Min(at => at.X), route.Max(at => at.X), route.Min(at => at.Y), route.Max(at => at.Y), json);
    }
}
