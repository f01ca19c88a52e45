using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The rules of one type of march to some kind of target. Subclasses are found by themselves and hold no state.
/// </summary>
internal abstract class MarchKind
{
    private static readonly Dictionary<string, MarchKind> s_all = typeof(MarchKind).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(MarchKind)) && !type.IsAbstract)
        .ToDictionary(type => type.Name, type => (MarchKind)Activator.CreateInstance(type)!);

    public abstract MarchType Type { get; }

    /// <summary>What the watchtower of the lord at the target says.</summary>
    public virtual Warning Warning => Warning.None;

    /// <summary>Allies await it, see how far it is, and may speed it up.</summary>
    public virtual bool IsShared => false;

    /// <summary>Scouts and carts go without one.</summary>
    public virtual bool HasArmy => true;

    public virtual MarchPace PaceTo(Cell target) => MarchPace.Attack;

    public static MarchKind Named(string name) => s_all[name];

    public static MarchKind? For(MarchType type, Cell target) =>
        s_all.Values.FirstOrDefault(kind => kind.Type == type && kind.Takes(target));

    /// <summary>
    /// Whether this is a target for it; asked at the start and at the arrival. Kinds of one type take different ones.
    /// </summary>
    public abstract bool Takes(Cell target);

    /// <summary>Whether all armies of its lord's at the target become one, for which the limits are then.</summary>
    public virtual bool JoinsOwn => false;

    /// <summary>The most soldiers that may go.</summary>
    public virtual long MostSoldiers(Player lord, Army army) =>
        lord.ArmyLimit + army.Heroes.Sum(hero => lord.HeroOf(hero).ArmyLimit);

    /// <summary>
    /// Before it sets out: refuses what isn't allowed, takes its price and notes in the march what it will need.
    /// </summary>
    /// <param name="order">The client's message, for what only some kinds read.</param>
    public virtual void Check(March march, Cell target, JsonObject order)
    {
    }

    /// <summary>It has left the city.</summary>
    public virtual void Sent(March march)
    {
    }

    /// <summary>
    /// It is there. Unless this calls <see cref="Marches.Stay"/> or moves it otherwise, it turns home afterwards.
    /// </summary>
    public abstract void Arrive(March march, Cell target);

    /// <summary>Its stay ends, for whatever reason; it turns home afterwards.</summary>
    public virtual void EndStay(March march)
    {
    }

    /// <summary>The time of its stay is over.</summary>
    public virtual void TimeUp(March march) => march.Turn.Marches.SendHome(march);

    /// <summary>After an item has shortened its leg.</summary>
    public virtual void Hastened(March march)
    {
    }

    /// <summary>It is home and has been unloaded.</summary>
    public virtual void Return(March march)
    {
    }
}
