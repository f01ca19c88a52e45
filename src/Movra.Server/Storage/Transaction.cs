using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// One transaction at one moment: an action, a socket message, a payment or a timed event. It hands out each player and
/// each shared thing once and saves them at its end. If it throws, nothing of it has happened, and nobody hears of it.
/// </summary>
internal sealed class Transaction
{
    private readonly OrderedDictionary<(Type, object), object> _tracked = [];

    public Transaction(SqlSession sql, ActionServices services, long now)
    {
        (Sql, Services, Now) = (sql, services, now);
        Pushes = new Pushes(this);
    }

    public SqlSession Sql { get; }

    public ActionServices Services { get; }

    public GameTables Tables => Services.Tables;

    /// <summary>Unix seconds.</summary>
    public long Now { get; }

    public Pushes Pushes { get; }

    public Scheduler Scheduler => new(Sql);

    public Lords Lords => new(this);

    public Cells Cells => field ??= new Cells(this);

    public Marches Marches => field ??= new Marches(this);

    public Calendar Calendar => field ??= new Calendar(this);

    /// <summary>
    /// What makes this world differ from others; whatever is derived from a place or a day mixes it in.
    /// </summary>
    public int Seed => WorldData("world").Int("seed");

    /// <summary>Chance, which follows from the world's seed and the number of turns that have asked for it.</summary>
    public Random Random
    {
        get
        {
            if (field == null)
            {
                var throws = WorldData("dice").Long("throws") + 1;
                WorldData("dice")["throws"] = throws;
                field = new Random((int)RandomExtensions.Hash(Seed, throws));
            }
            return field;
        }
    }

    /// <summary>The players that this turn has handed out.</summary>
    public IEnumerable<Player> Players => Tracked<Player>();

    /// <summary>
    /// The player as of now: what was due in the meantime has happened. Null when there is none of that id.
    /// </summary>
    public Player? FindPlayer(long id) => FindTracked<Player>(id) ?? Player.Load(this, id);

    /// <summary>As <see cref="FindPlayer"/>, but refuses an id that nobody has.</summary>
    public Player PlayerOf(long id) => FindPlayer(id) ?? throw RefusalException.Impossible();

    /// <summary>A tree of the world's own by its key. Changes to it are saved.</summary>
    public JsonObject WorldData(string key) => GetOrLoad(key, () => new WorldData(Sql, key))!.Tree;

    /// <summary>
    /// The one copy of a thing for this turn, read when it is first asked for. An <see cref="ISaveable"/> is saved at
    /// the
    /// end.
    /// </summary>
    public T? GetOrLoad<T>(object key, Func<T?> read) where T : class =>
        FindTracked<T>(key) ?? (read() is { } found ? Track(key, found) : null);

    /// <summary>Makes a thing the one copy of this turn.</summary>
    public T Track<T>(object key, T thing) where T : class => (T)(_tracked[(typeof(T), key)] = thing);

    /// <summary>The copy of a thing, if this turn has handed it out.</summary>
    public T? FindTracked<T>(object key) where T : class => _tracked.GetValueOrDefault((typeof(T), key)) as T;

    public List<T> Tracked<T>() => [.. _tracked.Values.OfType<T>()];

    /// <summary>Saves what was changed, and tells players of what no reply has reported.</summary>
    public void Finish()
    {
        foreach (var feature in Feature.All)
            feature.BeforeCommit(this);
        // Saving one thing may ask for another.
        for (var i = 0; i < _tracked.Count; i++)
            (_tracked.GetAt(i).Value as ISaveable)?.Save();
        Sql.AfterCommit(Pushes.Write());
    }
}
