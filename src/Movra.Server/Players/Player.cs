using System.Globalization;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// One player, as a <see cref="Server.Transaction"/> hands him out. <see cref="Data"/> is the tree that the client
/// keeps as
/// its property store, so its paths are the client's.
/// </summary>
internal sealed partial class Player : ISaveable
{
    /// <summary>The kingdom in which players begin.</summary>
    public const int StartKingdom = 1;

    /// <summary>Where answers and messages tell his <see cref="Revision"/>.</summary>
    public const string RevisionKey = "as_of";

    private readonly GameTables _tables;
    private readonly long _now;
    private string? _stored;

    private Player(Transaction tx, long id, JsonObject data, JsonObject own)
    {
        Tx = tx;
        Id = id;
        Data = data;
        ServerData = own;
        (_tables, _now) = (tx.Tables, tx.Now);
        tx.Track(id, this);
    }

    public Transaction Tx { get; }

    public GameTables Tables => _tables;

    public long Id { get; }

    /// <summary>Unix seconds.</summary>
    public long Now => _now;

    public JsonObject Data { get; }

    /// <summary>What only the server knows.</summary>
    public JsonObject ServerData { get; }

    /// <summary>
    /// How many turns have changed him, once he is saved. By that his client tells old news from new.
    /// </summary>
    public long Revision => ServerData.Long(RevisionKey);

    /// <summary>The key under which other players and the socket know the player.</summary>
    public string Uidk => UidkOf(Id);

    public string Name => Data.Text("lord.name");

    /// <summary>Whether he is one of the lords whom the world was founded with, and whom nobody plays.</summary>
    public bool IsNpc => Id >= Lords.FirstNpcId;

    public static string UidkOf(long id) => string.Create(CultureInfo.InvariantCulture, $"{id}_{StartKingdom}");

    public static long IdOf(string uidk) =>
        long.TryParse(uidk.Split('_')[0], NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>For <see cref="Transaction.FindPlayer"/> alone.</summary>
    public static Player? Load(Transaction tx, long id)
    {
        if (tx.Sql.First("SELECT data, own FROM players WHERE id = @0", id) is not { } row)
            return tx.Lords.Find(id) is { } seeded
                ? PlayerInitializer.InitializeNpc(new Player(tx, id, NewPlayer.Data(tx.Tables, id, tx.Now), []), seeded)
                : null;
        var player = new Player(tx, id, SqlSession.ParseJson(row[0]),
            SqlSession.ParseJson(row[1])) { _stored = (string)row[0]! };
        player.CatchUp();
        return player;
    }

    public static Player Create(Transaction tx)
    {
        var id = tx.Sql.Value<long>("SELECT MAX(id) FROM players WHERE id < @0", Lords.FirstNpcId) + 1;
        var player = PlayerInitializer.InitializeNew(new Player(tx, id, NewPlayer.Data(tx.Tables, id, tx.Now), []));
        player.Store();
        return player;
    }

    /// <summary>The player himself has sent a request.</summary>
    public Player Visit()
    {
        ServerData["seen"] = _now;
        StartDay();
        return this;
    }

    void ISaveable.Save()
    {
        PushChanges();
        AwaitNextEnd();
        Store();
    }

    private void Store()
    {
        var data = Data.ToJsonString();
        if (data != _stored)
            (_stored, ServerData[RevisionKey]) = (data, Revision + 1);
        Tx.Sql.Run(
            "INSERT INTO players (id, data, own) VALUES (@0, @1, @2) ON CONFLICT (id) DO UPDATE SET data = @1, own = @2", Id, data, ServerData);
        Tx.Lords.Write(LordSummary.Of(this));
    }
}
