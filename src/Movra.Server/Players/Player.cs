using System.Globalization;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// One player, as a <see cref="Server.Turn"/> hands him out. <see cref="Data"/> is the tree that the client keeps as
/// its property store, so its paths are the client's.
/// </summary>
internal sealed partial class Player : ISaved
{
    /// <summary>The kingdom in which players begin.</summary>
    public const int Kingdom = 1;

    /// <summary>Where answers and messages tell his <see cref="State"/>.</summary>
    public const string AsOf = "as_of";

    private readonly GameTables _tables;
    private readonly long _now;
    private string? _stored;

    private Player(Turn turn, long id, JsonObject data, JsonObject own)
    {
        Turn = turn;
        Id = id;
        Data = data;
        Own = own;
        (_tables, _now) = (turn.Tables, turn.Now);
        turn.Hold(id, this);
    }

    public Turn Turn { get; }

    public GameTables Tables => _tables;

    public long Id { get; }

    /// <summary>Unix seconds.</summary>
    public long Now => _now;

    public JsonObject Data { get; }

    /// <summary>What only the server knows.</summary>
    public JsonObject Own { get; }

    /// <summary>
    /// How many turns have changed him, once he is saved. By that his client tells old news from new.
    /// </summary>
    public long State => Own.Number(AsOf);

    /// <summary>The key under which other players and the socket know the player.</summary>
    public string Uidk => UidkOf(Id);

    public string Name => Data.Text("lord.name");

    /// <summary>Whether he is one of the lords whom the world was founded with, and whom nobody plays.</summary>
    public bool IsSeeded => Id >= Lords.FirstSeeded;

    public static string UidkOf(long id) => string.Create(CultureInfo.InvariantCulture, $"{id}_{Kingdom}");

    public static long IdOf(string uidk) =>
        long.TryParse(uidk.Split('_')[0], NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>For <see cref="Turn.FindPlayer"/> alone.</summary>
    public static Player? Load(Turn turn, long id)
    {
        if (turn.Rows.First("SELECT data, own FROM players WHERE id = @0", id) is not { } row)
            return turn.Lords.Find(id) is { } seeded
                ? Stages.Wake(new Player(turn, id, NewPlayer.Data(turn.Tables, id, turn.Now), []), seeded)
                : null;
        var player = new Player(turn, id, Rows.Tree(row[0]), Rows.Tree(row[1])) { _stored = (string)row[0]! };
        player.CatchUp();
        return player;
    }

    public static Player Create(Turn turn)
    {
        var id = turn.Rows.Value<long>("SELECT MAX(id) FROM players WHERE id < @0", Lords.FirstSeeded) + 1;
        var player = Stages.Begin(new Player(turn, id, NewPlayer.Data(turn.Tables, id, turn.Now), []));
        player.Store();
        return player;
    }

    /// <summary>The player himself has sent a request.</summary>
    public Player Visit()
    {
        Own["seen"] = _now;
        StartDay();
        return this;
    }

    void ISaved.Save()
    {
        PushChanges();
        AwaitNextEnd();
        Store();
    }

    private void Store()
    {
        var data = Data.ToJsonString();
        if (data != _stored)
            (_stored, Own[AsOf]) = (data, State + 1);
        Turn.Rows.Run(
            "INSERT INTO players (id, data, own) VALUES (@0, @1, @2) ON CONFLICT (id) DO UPDATE SET data = @1, own = @2", Id, data, Own);
        Turn.Lords.Write(LordSummary.Of(this));
    }
}
