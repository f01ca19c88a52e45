using System.Globalization;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// One player. <see cref="Data"/> is the tree that the client keeps as its property store, so its paths are the client's.
/// </summary>
internal sealed partial class Player
{
    /// <summary>The one kingdom of this server.</summary>
    public const int Kingdom = 1;

    private readonly GameTables _tables;
    private readonly long _now;

    private Player(long id, JsonObject data, JsonObject own, GameTables tables, long now)
    {
        Id = id;
        Data = data;
        Own = own;
        _tables = tables;
        _now = now;
    }

    public long Id { get; }

    /// <summary>Unix seconds.</summary>
    public long Now => _now;

    public JsonObject Data { get; }

    /// <summary>What only the server knows.</summary>
    public JsonObject Own { get; }

    /// <summary>The key under which other players and the socket know the player.</summary>
    public string Uidk => UidkOf(Id);

    public static string UidkOf(long id) => string.Create(CultureInfo.InvariantCulture, $"{id}_{Kingdom}");

    public static long IdOf(string uidk) =>
        long.TryParse(uidk.Split('_')[0], NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>The player as of now: what was due in the meantime has happened. Null when there is none of that id.</summary>
    public static Player? Load(Rows rows, long id, GameTables tables, long now)
    {
        if (rows.First("SELECT data, own FROM players WHERE id = @0", id) is not { } row)
            return null;
        var player = new Player(id, Parse(row[0]), Parse(row[1]), tables, now);
        player.CatchUp();
        return player;
    }

    public static Player Create(Rows rows, GameTables tables, JsonObject? beginning, long now)
    {
        rows.Run("INSERT INTO players (data, own) VALUES ('{}', '{}')");
        var id = rows.Value<long>("SELECT last_insert_rowid()");
        var player = new Player(id, NewPlayer.Data(id, now), [], tables, now);
        if (beginning != null)
            player.Data.Merge(beginning);
        player.Recount();
        player.Save(rows);
        return player;
    }

    public void Save(Rows rows) =>
        rows.Run("UPDATE players SET data = @1, own = @2 WHERE id = @0", Id, Data.ToJsonString(), Own.ToJsonString());

    private static JsonObject Parse(object? json) => JsonNode.Parse((string)json!)!.AsObject();

    /// <summary>Ends what is over.</summary>
    public void CatchUp()
    {
        StartDay();
        FinishConstructions();
        FinishStudies();
        RecoverEnergy();
        BurnWall();
        FinishHiding();
        ServeTime();
        ForgetOldHelp();
    }
}
