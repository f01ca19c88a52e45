using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The rules of one type of march to some kind of target. Subclasses are found by reflection and hold no state.
/// </summary>
internal abstract class MarchHandler
{
    private static readonly Dictionary<string, MarchHandler> s_all = typeof(MarchHandler).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(MarchHandler)) && !type.IsAbstract)
        .ToDictionary(type => type.Name, type => (MarchHandler)Activator.CreateInstance(type)!);

    public abstract MarchType Type { get; }

    /// <summary>What the watchtower of the lord at the target says.</summary>
    public virtual MarchAlert Alert => MarchAlert.None;

    /// <summary>Allies await it, see how far it is, and may speed it up.</summary>
    public virtual bool IsShared => false;

    /// <summary>Scouts and carts go without one.</summary>
    public virtual bool HasArmy => true;

    public virtual MarchPace PaceTo(Cell target) => MarchPace.Attack;

    public static MarchHandler Named(string name) => s_all[name];

    public static MarchHandler? For(MarchType type, Cell target) =>
        s_all.Values.FirstOrDefault(kind => kind.Type == type && kind.CanTarget(target));

    /// <summary>
    /// Whether a cell is a target for it, at the start and on arrival. Handlers of one type take different targets.
    /// </summary>
    public abstract bool CanTarget(Cell target);

    /// <summary>
    /// Whether it merges with its lord's other armies at the target. The limits then apply to all of them together.
    /// </summary>
    public virtual bool JoinsOwn => false;

    /// <summary>The most soldiers that may go.</summary>
    public virtual long MaxSoldiers(Player lord, Army army) =>
        lord.ArmyLimit + army.Heroes.Sum(hero => lord.HeroOf(hero).ArmyLimit);

    /// <summary>
    /// Before it sets out: refuses what isn't allowed, takes its price and notes in the march what it will need.
    /// </summary>
    /// <param name="order">The client's message, for fields that only some handlers read.</param>
    public virtual void Check(March march, Cell target, JsonObject order)
    {
    }

    /// <summary>Called when it has left the city.</summary>
    public virtual void Sent(March march)
    {
    }

    /// <summary>
    /// Called on arrival. Unless this calls <see cref="Marches.Stay"/> or moves it otherwise, it turns home afterwards.
    /// </summary>
    public abstract void Arrive(March march, Cell target);

    /// <summary>Called when its stay ends, for whatever reason; it turns home afterwards.</summary>
    public virtual void EndStay(March march)
    {
    }

    /// <summary>Called when the time of its stay is over.</summary>
    public virtual void TimeUp(March march) => march.Tx.Marches.SendHome(march);

    /// <summary>Called after the rest of its way has been shortened.</summary>
    public virtual void OnSpedUp(March march)
    {
    }

    /// <summary>Called when it is home and has been unloaded.</summary>
    public virtual void Return(March march)
    {
    }
}
