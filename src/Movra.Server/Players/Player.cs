using System.Globalization;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// One player. <see cref="Data"/> is the tree that the client keeps as its property store, so its paths are the client's.
/// </summary>
sealed partial class Player
{
    /// <summary>The one kingdom of this server.</summary>
    public const int Kingdom = 1;

    Player(long id, JsonObject data)
    {
        Id = id;
        Data = data;
    }

    public long Id { get; }

    public JsonObject Data { get; }

    /// <summary>The key under which other players and the socket know the player.</summary>
    public string Uidk => UidkOf(Id);

    public static string UidkOf(long id) => string.Create(CultureInfo.InvariantCulture, $"{id}_{Kingdom}");

    public static long IdOf(string uidk) =>
        long.TryParse(uidk.Split('_')[0], NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;

    public static Player Load(Rows rows, long id) =>
        new(id, JsonNode.Parse(rows.Value<string>("SELECT data FROM players WHERE id = @0", id)!)!.AsObject());

    public static Player Create(Rows rows, GameTables tables, long now)
    {
        rows.Run("INSERT INTO players (data) VALUES ('')");
        var id = rows.Value<long>("SELECT last_insert_rowid()");
        var player = new Player(id, NewPlayer.Data(id, tables, now));
        player.Save(rows);
        return player;
    }

    public void Save(Rows rows) => rows.Run("UPDATE players SET data = @1 WHERE id = @0", Id, Data.ToJsonString());
}
