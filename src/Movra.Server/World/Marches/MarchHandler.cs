using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The rules for one type of march to certain kinds of targets. Subclasses are found by reflection and hold no state.
/// </summary>
internal abstract class MarchHandler
{
    private static readonly Dictionary<string, MarchHandler> s_all = typeof(MarchHandler).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(MarchHandler)) && !type.IsAbstract)
        .ToDictionary(type => type.Name, type => (MarchHandler)Activator.CreateInstance(type)!);

    public abstract MarchType Type { get; }

    /// <summary>How the watchtower of the lord at the target reports the march.</summary>
    public virtual MarchAlert Alert => MarchAlert.None;

    /// <summary>Whether allies may speed up the march.</summary>
    public virtual bool CanAlliesSpeedUp => false;

    /// <summary>Whether soldiers go with the march; scouts and carts go alone.</summary>
    public virtual bool HasArmy => true;

    public virtual MarchPace GetPace(Cell target) => MarchPace.Attack;

    public static MarchHandler Named(string name) => s_all[name];

    public static MarchHandler? For(MarchType type, Cell target) =>
        s_all.Values.FirstOrDefault(kind => kind.Type == type && kind.CanTarget(target));

    /// <summary>
    /// Whether the march can go to a cell; checked at the start and on arrival. Handlers of the same type accept
    /// different targets.
    /// </summary>
    public abstract bool CanTarget(Cell target);

    /// <summary>
    /// Whether the army merges with its lord's other armies at the target. The limits then apply to all of them
    /// together.
    /// </summary>
    public virtual bool MergesWithOwnArmies => false;

    /// <summary>Returns the maximum number of soldiers in an army of this lord.</summary>
    public virtual long MaxSoldiers(Player lord, Army army) =>
        lord.ArmyLimit + army.Heroes.Sum(hero => lord.GetHero(hero).ArmyLimit);

    /// <summary>
    /// Called before the march sets out. Refuses what isn't allowed, charges the price and stores in the march what the
    /// handler will need later.
    /// </summary>
    /// <param name="request">The client's message, for fields that only some handlers read.</param>
    public virtual void Prepare(March march, Cell target, JsonObject request)
    {
    }

    /// <summary>Called when the army has left the city.</summary>
    public virtual void OnSent(March march)
    {
    }

    /// <summary>
    /// Called on arrival. The army turns home afterwards, unless this method calls <see cref="Marches.Stay"/> or moves
    /// the army in another way.
    /// </summary>
    public abstract void OnArrived(March march, Cell target);

    /// <summary>Called when the army's stay ends, for whatever reason. The army turns home afterwards.</summary>
    public virtual void OnStayEnding(March march)
    {
    }

    /// <summary>Called when a stay of fixed length is over.</summary>
    public virtual void OnTimeUp(March march) => march.Tx.Marches.SendHome(march);

    /// <summary>Called after the march has been sped up.</summary>
    public virtual void OnSpedUp(March march)
    {
    }

    /// <summary>Called when the army is home and has been unloaded.</summary>
    public virtual void OnReturned(March march)
    {
    }
}
