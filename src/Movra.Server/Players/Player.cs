using System.Globalization;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A player, loaded by a <see cref="Server.Transaction"/>. <see cref="Data"/> is the tree that the client keeps as its
/// property store, so both use the same paths.
/// </summary>
internal sealed partial class Player : ISaveable
{
    /// <summary>The kingdom in which new players begin.</summary>
    public const int StartKingdom = 1;

    /// <summary>The field of replies and messages that contains the player's <see cref="Revision"/>.</summary>
    public const string RevisionKey = "as_of";

    private readonly GameTables _tables;
    private readonly long _now;
    private string? _storedData;

    private Player(Transaction tx, long id, JsonObject data, JsonObject serverData)
    {
        Tx = tx;
        Id = id;
        Data = data;
        ServerData = serverData;
        (_tables, _now) = (tx.Tables, tx.Now);
        tx.Track(id, this);
    }

    public Transaction Tx { get; }

    public GameTables Tables => _tables;

    public long Id { get; }

    /// <summary>The time of the transaction in Unix seconds.</summary>
    public long Now => _now;

    public JsonObject Data { get; }

    /// <summary>Data of the player that is never sent to clients.</summary>
    public JsonObject ServerData { get; }

    /// <summary>
    /// The number of transactions that have changed and saved the player's data. Clients use it to recognize outdated
    /// messages.
    /// </summary>
    public long Revision => ServerData.Long(RevisionKey);

    /// <summary>The id by which clients refer to the player.</summary>
    public string Uidk => UidkOf(Id);

    public string Name => Data.Text("lord.name");

    /// <summary>Whether the server plays this lord.</summary>
    public bool IsNpc => Id >= Lords.FirstNpcId;

    public static string UidkOf(long id) => string.Create(CultureInfo.InvariantCulture, $"{id}_{StartKingdom}");

    public static long IdOf(string uidk) =>
        long.TryParse(uidk.Split('_')[0], NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>
    /// Loads a player; only <see cref="Transaction.FindPlayer"/> may call this. An NPC who has never been loaded before
    /// is created from his summary.
    /// </summary>
    public static Player? Load(Transaction tx, long id)
    {
        if (tx.Sql.First("SELECT data, own FROM players WHERE id = @0", id) is not { } row)
            return tx.Lords.Find(id) is { } npc
                ? PlayerInitializer.InitializeNpc(new Player(tx, id, NewPlayer.CreateData(tx.Tables, id, tx.Now), []),
                    npc)
                : null;
        var player = new Player(tx, id, SqlSession.ParseJson(row[0]),
            SqlSession.ParseJson(row[1])) { _storedData = (string)row[0]! };
        player.CatchUp();
        return player;
    }

    public static Player Create(Transaction tx)
    {
        var id = tx.Sql.Value<long>("SELECT MAX(id) FROM players WHERE id < @0", Lords.FirstNpcId) + 1;
        var player =
            PlayerInitializer.InitializeNew(new Player(tx, id, NewPlayer.CreateData(tx.Tables, id, tx.Now), []));
        player.Store();
        return player;
    }

    /// <summary>
    /// Called when the player himself sends a request. Records the time, and starts a new day if necessary.
    /// </summary>
    public Player RecordRequest()
    {
        ServerData["seen"] = _now;
        StartDayIfNew();
        return this;
    }

    void ISaveable.Save()
    {
        PushChanges();
        ScheduleNextEnd();
        Store();
    }

    private void Store()
    {
        var data = Data.ToJsonString();
        if (data != _storedData)
            (_storedData, ServerData[RevisionKey]) = (data, Revision + 1);
        Tx.Sql.Run(
            "INSERT INTO players (id, data, own) VALUES (@0, @1, @2) ON CONFLICT (id) DO UPDATE SET data = @1, own = @2", Id, data, ServerData);
        Tx.Lords.Write(LordSummary.Of(this));
    }
}
