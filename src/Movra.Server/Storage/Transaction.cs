using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Everything that the server does for one action, socket message, payment or scheduled job. It loads each player and
/// each shared object once, and saves them at its end. If it throws, nothing is saved or sent.
/// </summary>
internal sealed class Transaction
{
    private readonly OrderedDictionary<(Type, object), object> _tracked = [];

    public Transaction(SqlSession sql, TransactionServices services, long now)
    {
        (Sql, Services, Now) = (sql, services, now);
        Pushes = new Pushes(this);
    }

    public SqlSession Sql { get; }

    public TransactionServices Services { get; }

    public GameTables Tables => Services.Tables;

    /// <summary>The time of the transaction in Unix seconds.</summary>
    public long Now { get; }

    public Pushes Pushes { get; }

    public Scheduler Scheduler => new(Sql);

    public Lords Lords => new(this);

    public Cells Cells => field ??= new Cells(this);

    public Marches Marches => field ??= new Marches(this);

    public Calendar Calendar => field ??= new Calendar(this);

    /// <summary>
    /// The world's seed. It makes everything that is calculated from a position or a day differ from other worlds.
    /// </summary>
    public int Seed => WorldData("world").Int("seed");

    /// <summary>
    /// Random numbers for this transaction. Their seed depends on the world's seed and on how many transactions have
    /// used random numbers.
    /// </summary>
    public Random Random
    {
        get
        {
            if (field == null)
            {
                var useCount = WorldData("dice").Long("throws") + 1;
                WorldData("dice")["throws"] = useCount;
                field = new Random((int)RandomExtensions.Hash(Seed, useCount));
            }
            return field;
        }
    }

    /// <summary>The players whom this transaction has loaded.</summary>
    public IEnumerable<Player> Players => Tracked<Player>();

    /// <summary>
    /// Returns a player in his current state, without anything that has expired by now. Returns null if nobody has the
    /// id.
    /// </summary>
    public Player? FindPlayer(long id) => FindTracked<Player>(id) ?? Player.Load(this, id);

    /// <summary>Returns the same as <see cref="FindPlayer"/>, but refuses an id that nobody has.</summary>
    public Player GetPlayer(long id) => FindPlayer(id) ?? throw RefusalException.Impossible();

    /// <summary>Returns the part of the world's own data with the given key. Changes to it are saved.</summary>
    public JsonObject WorldData(string key) => GetOrLoad(key, () => new WorldData(Sql, key))!.Tree;

    /// <summary>
    /// Returns this transaction's only copy of an object, which is loaded on the first call. An <see cref="ISaveable"/>
    /// is saved at the end.
    /// </summary>
    public T? GetOrLoad<T>(object key, Func<T?> load) where T : class =>
        FindTracked<T>(key) ?? (load() is { } found ? Track(key, found) : null);

    /// <summary>Registers an object as this transaction's only copy.</summary>
    public T Track<T>(object key, T value) where T : class => (T)(_tracked[(typeof(T), key)] = value);

    /// <summary>Returns an object if this transaction has already loaded it; otherwise null.</summary>
    public T? FindTracked<T>(object key) where T : class => _tracked.GetValueOrDefault((typeof(T), key)) as T;

    public List<T> Tracked<T>() => [.. _tracked.Values.OfType<T>()];

    /// <summary>Saves all changes, and pushes those that no reply has reported.</summary>
    public void SaveChanges()
    {
        foreach (var feature in Feature.All)
            feature.BeforeCommit(this);
        // Loops by index, because saving one object may load another.
        for (var i = 0; i < _tracked.Count; i++)
            (_tracked.GetAt(i).Value as ISaveable)?.Save();
        Sql.AfterCommit(Pushes.PrepareToSend());
    }
}
