using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A system's share in what concerns them all. Subclasses are found by themselves and hold no state.</summary>
internal abstract class Feature
{
    public static IReadOnlyList<Feature> All { get; } = [.. typeof(Feature).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Feature)) && !type.IsAbstract)
        .Select(type => (Feature)Activator.CreateInstance(type)!)
        .OrderBy(feature => feature.Order).ThenBy(feature => feature.Name, StringComparer.Ordinal)];

    /// <summary>Lower ones come first: the land before the lords, the lords before their alliances.</summary>
    public virtual int Order => 0;

    /// <summary>Its tables, as statements that do no harm when they run at every start.</summary>
    public virtual string Schema => "";

    private string Name => GetType().Name;

    /// <summary>Founds the world, or the share of those features that an older database doesn't know yet.</summary>
    public static void InitializeAll(Transaction tx)
    {
        var founded = tx.WorldData("founded");
        foreach (var feature in All.Where(feature => !founded.ContainsKey(feature.Name)))
        {
            feature.InitializeWorld(tx);
            founded[feature.Name] = tx.Now;
        }
    }

    public static void ResumeAll(Transaction tx)
    {
        foreach (var feature in All)
            feature.Resume(tx);
    }

    /// <summary>Once in a world's life.</summary>
    public virtual void InitializeWorld(Transaction tx)
    {
    }

    /// <summary>Whenever the server starts, after all that was due in the meantime.</summary>
    public virtual void Resume(Transaction tx)
    {
    }

    /// <summary>Gives a player who is being made what he has of this feature.</summary>
    /// <param name="stage">
    /// His row of the table "stages". Its "castle" tells how far he has come, for seeded lords too.
    /// </param>
    public virtual void InitializePlayer(Player player, JsonObject stage)
    {
    }

    /// <summary>
    /// Ends what is over, whenever a player is loaded. Players of older versions get what they lack here.
    /// </summary>
    public virtual void CatchUp(Player player)
    {
    }

    /// <summary>
    /// When what <see cref="CatchUp"/> ends for a player will be over: he is loaded then. Times that are past do no
    /// harm.
    /// </summary>
    public virtual IEnumerable<long> EndTimes(Player player) => [];

    /// <summary>At a player's own first request of a day.</summary>
    public virtual void StartDay(Player player)
    {
    }

    /// <summary>
    /// Adds what the client's store needs at the login and the player's data doesn't hold, like his alliance.
    /// </summary>
    public virtual void AddLoginData(Player player, JsonObject data)
    {
    }

    /// <summary>Trees of the permanent buffs that it gives, added up by <see cref="Player.Recalculate"/>.</summary>
    public virtual IEnumerable<JsonObject?> Buffs(Player player) => [];

    /// <summary>Its share of the lord's power, added up by <see cref="Player.Recalculate"/>.</summary>
    public virtual long Power(Player player) => 0;

    /// <summary>Adds what lists and the map show of a lord to his <see cref="LordSummary.Looks"/>.</summary>
    public virtual void Summarize(Player player, JsonObject looks)
    {
    }

    /// <summary>After a deed has been counted.</summary>
    public virtual void OnDeed(Player player, string deed, long amount, string target)
    {
    }

    /// <summary>How far the goals are that clients count along, by their path in the client's store.</summary>
    /// <param name="isAsked">
    /// Tells of a deed whether its goals are wanted; of an empty one, whether those are that measure.
    /// </param>
    public virtual IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) => [];

    /// <summary>A lord has become a member.</summary>
    public virtual void OnJoined(Player player, Alliance alliance)
    {
    }

    /// <summary>A lord is about to leave his alliance, for whatever reason.</summary>
    public virtual void OnLeaving(Player player, Alliance alliance)
    {
    }

    /// <summary>The members of an alliance are about to join another, which takes over what it holds.</summary>
    public virtual void OnMerging(Alliance alliance, Alliance heir)
    {
    }

    /// <summary>An alliance has lost its last member.</summary>
    public virtual void OnDissolved(Alliance alliance)
    {
    }

    /// <summary>Adds to an alliance's record.</summary>
    /// <param name="member">Who looks at it; null for a stranger.</param>
    public virtual void Describe(Alliance alliance, Player? member, JsonObject record)
    {
    }

    /// <summary>Adds to the details of a wonder's cell.</summary>
    public virtual void Describe(Wonder wonder, Player viewer, JsonObject reply)
    {
    }

    /// <summary>An alliance has held a wonder for long enough to win it.</summary>
    /// <param name="isFirst">Whether no alliance has won it before.</param>
    public virtual void OnWonderHeld(Wonder wonder, bool isFirst)
    {
    }

    /// <summary>A reign begins in the lord's kingdom.</summary>
    /// <param name="formerKing">0 for none; he may be the same lord.</param>
    public virtual void OnCrowned(Player king, long formerKing)
    {
    }

    /// <summary>A player's socket has signed in.</summary>
    public virtual void OnConnected(Player player)
    {
    }

    /// <summary>Before every turn is saved.</summary>
    public virtual void BeforeCommit(Transaction tx)
    {
    }
}
