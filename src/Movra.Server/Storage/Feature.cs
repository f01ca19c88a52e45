using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Base of a feature: what a system adds to the world, to players and to other systems. Subclasses are found by
/// reflection and have no state.
/// </summary>
internal abstract class Feature
{
    public static IReadOnlyList<Feature> All { get; } = [.. typeof(Feature).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Feature)) && !type.IsAbstract)
        .Select(type => (Feature)Activator.CreateInstance(type)!)
        .OrderBy(feature => feature.Order).ThenBy(feature => feature.Name, StringComparer.Ordinal)];

    /// <summary>
    /// The position in the order in which features are called, the lowest first. The land must exist before the lords,
    /// and the lords before their alliances.
    /// </summary>
    public virtual int Order => 0;

    /// <summary>
    /// SQL statements that create the feature's tables. They run at every start, so they mustn't fail if a table
    /// exists.
    /// </summary>
    public virtual string Schema => "";

    private string Name => GetType().Name;

    /// <summary>Initializes the features of a new world, or those that an older database doesn't contain yet.</summary>
    public static void InitializeAll(Transaction tx)
    {
        var initialized = tx.WorldData("founded");
        foreach (var feature in All.Where(feature => !initialized.ContainsKey(feature.Name)))
        {
            feature.InitializeWorld(tx);
            initialized[feature.Name] = tx.Now;
        }
    }

    public static void ResumeAll(Transaction tx)
    {
        foreach (var feature in All)
            feature.Resume(tx);
    }

    /// <summary>Called once for each world.</summary>
    public virtual void InitializeWorld(Transaction tx)
    {
    }

    /// <summary>Called whenever the server starts, after overdue scheduled jobs have run.</summary>
    public virtual void Resume(Transaction tx)
    {
    }

    /// <summary>Adds this feature's part to a player who is being created.</summary>
    /// <param name="startingState">The row of the table "stages" from which the player starts. Its "castle" is the
    /// level of his castle, also for NPCs.</param>
    public virtual void InitializePlayer(Player player, JsonObject startingState)
    {
    }

    /// <summary>
    /// Ends whatever has expired, and adds data that players of older versions lack. Called whenever a player is
    /// loaded, and when speed-up items are used.
    /// </summary>
    public virtual void CatchUp(Player player)
    {
    }

    /// <summary>
    /// Returns the times at which <see cref="CatchUp"/> will have something to end. The server loads the player then.
    /// Past times are ignored.
    /// </summary>
    public virtual IEnumerable<long> EndTimes(Player player) => [];

    /// <summary>Called at a player's first request of a day.</summary>
    public virtual void StartDay(Player player)
    {
    }

    /// <summary>
    /// Adds data that the client needs at the login and that isn't stored with the player, such as his alliance.
    /// </summary>
    public virtual void AddLoginData(Player player, JsonObject data)
    {
    }

    /// <summary>Returns the feature's permanent buffs, which <see cref="Player.Recalculate"/> adds up.</summary>
    public virtual IEnumerable<JsonObject?> Buffs(Player player) => [];

    /// <summary>
    /// Returns the feature's part of the lord's power, which <see cref="Player.Recalculate"/> adds up.
    /// </summary>
    public virtual long Power(Player player) => 0;

    /// <summary>Adds what lists and the map show of a lord to his <see cref="LordSummary.Looks"/>.</summary>
    public virtual void Summarize(Player player, JsonObject looks)
    {
    }

    /// <summary>Called after a deed has been counted.</summary>
    public virtual void OnDeed(Player player, string deed, long amount, string target)
    {
    }

    /// <summary>
    /// Returns the progress of goals that clients also count themselves, by their paths in the client's property store.
    /// </summary>
    /// <param name="isAsked">Returns whether the goals of a deed are wanted; for an empty text, whether goals with a
    /// measure are.</param>
    public virtual IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) => [];

    /// <summary>Called after a lord has joined an alliance.</summary>
    public virtual void OnJoined(Player player, Alliance alliance)
    {
    }

    /// <summary>Called before a lord leaves his alliance, for whatever reason.</summary>
    public virtual void OnLeaving(Player player, Alliance alliance)
    {
    }

    /// <summary>Called before the members of an alliance join another one, which takes over its property.</summary>
    public virtual void OnMerging(Alliance alliance, Alliance heir)
    {
    }

    /// <summary>Called after an alliance has lost its last member.</summary>
    public virtual void OnDissolved(Alliance alliance)
    {
    }

    /// <summary>Adds data to an alliance's record.</summary>
    /// <param name="member">The member who views the record; null for other lords.</param>
    public virtual void Describe(Alliance alliance, Player? member, JsonObject record)
    {
    }

    /// <summary>Adds data to the details of a wonder's cell.</summary>
    public virtual void Describe(Wonder wonder, Player viewer, JsonObject reply)
    {
    }

    /// <summary>Called when an alliance has held a wonder long enough to win it.</summary>
    /// <param name="isFirst">Whether no alliance has won it before.</param>
    public virtual void OnWonderHeld(Wonder wonder, bool isFirst)
    {
    }

    /// <summary>Called when a lord becomes king of his kingdom.</summary>
    /// <param name="formerKing">The id of the former king, who may be the same lord; 0 for none.</param>
    public virtual void OnCrowned(Player king, long formerKing)
    {
    }

    /// <summary>Called when a player has signed in on a socket.</summary>
    public virtual void OnConnected(Player player)
    {
    }

    /// <summary>Called before a transaction is saved.</summary>
    public virtual void BeforeCommit(Transaction tx)
    {
    }
}
