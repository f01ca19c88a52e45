using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// One transaction at one moment: an action, a socket message, a payment or a timed event. It hands out each player and
/// each shared thing once and saves them at its end. If it throws, nothing of it has happened, and nobody hears of it.
/// </summary>
internal sealed class Turn
{
    private readonly OrderedDictionary<(Type, object), object> _held = [];

    public Turn(Rows rows, ActionServices services, long now)
    {
        (Rows, Services, Now) = (rows, services, now);
        Pushes = new Pushes(this);
    }

    public Rows Rows { get; }

    public ActionServices Services { get; }

    public GameTables Tables => Services.Tables;

    /// <summary>Unix seconds.</summary>
    public long Now { get; }

    public Pushes Pushes { get; }

    public Agenda Agenda => new(Rows);

    public Lords Lords => new(this);

    public Cells Cells => field ??= new Cells(this);

    public Marches Marches => field ??= new Marches(this);

    public Calendar Calendar => field ??= new Calendar(this);

    /// <summary>
    /// What makes this world differ from others; whatever is derived from a place or a day mixes it in.
    /// </summary>
    public int Seed => Fact("world").Int("seed");

    /// <summary>Chance, which follows from the world's seed and the number of turns that have asked for it.</summary>
    public Random Dice
    {
        get
        {
            if (field == null)
            {
                var throws = Fact("dice").Number("throws") + 1;
                Fact("dice")["throws"] = throws;
                field = new Random((int)Chance.Mix(Seed, throws));
            }
            return field;
        }
    }

    /// <summary>The players that this turn has handed out.</summary>
    public IEnumerable<Player> Players => Held<Player>();

    /// <summary>
    /// The player as of now: what was due in the meantime has happened. Null when there is none of that id.
    /// </summary>
    public Player? FindPlayer(long id) => Holds<Player>(id) ?? Player.Load(this, id);

    /// <summary>As <see cref="FindPlayer"/>, but refuses an id that nobody has.</summary>
    public Player PlayerOf(long id) => FindPlayer(id) ?? throw Refusal.Impossible();

    /// <summary>A tree of the world's own by its key. Changes to it are saved.</summary>
    public JsonObject Fact(string key) => Once(key, () => new Fact(Rows, key))!.Tree;

    /// <summary>
    /// The one copy of a thing for this turn, read when it is first asked for. An <see cref="ISaved"/> is saved at the
    /// end.
    /// </summary>
    public T? Once<T>(object key, Func<T?> read) where T : class =>
        Holds<T>(key) ?? (read() is { } found ? Hold(key, found) : null);

    /// <summary>Makes a thing the one copy of this turn.</summary>
    public T Hold<T>(object key, T thing) where T : class => (T)(_held[(typeof(T), key)] = thing);

    /// <summary>The copy of a thing, if this turn has handed it out.</summary>
    public T? Holds<T>(object key) where T : class => _held.GetValueOrDefault((typeof(T), key)) as T;

    public List<T> Held<T>() => [.. _held.Values.OfType<T>()];

    /// <summary>Saves what was changed, and tells players of what no reply has reported.</summary>
    public void Finish()
    {
        foreach (var feature in Feature.All)
            feature.EndTurn(this);
        // Saving one thing may ask for another.
        for (var i = 0; i < _held.Count; i++)
            (_held.GetAt(i).Value as ISaved)?.Save();
        Rows.AfterCommit(Pushes.Write());
    }
}
