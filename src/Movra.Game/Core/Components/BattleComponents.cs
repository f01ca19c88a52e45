using System.Collections.Concurrent;
using System.Reflection;

namespace Movra.Game;

/// <summary>
/// Components that a battle updates one after another, grouped by the phases in which they have something to do.
/// </summary>
internal sealed class BattleComponents
{
    private static readonly ConcurrentDictionary<Type, bool[]> s_hasHook = new();

    private readonly XBattleSmartBehaviour[][] m_byPhase;

    public BattleComponents(params XBattleSmartBehaviour?[] parts)
    {
        All = [.. parts.OfType<XBattleSmartBehaviour>()];
        m_byPhase = [.. Enum.GetValues<BattlePhase>()
            .Select(phase => Array.FindAll(All, part => HasHook(part.GetType(), phase)))];
    }

    public XBattleSmartBehaviour[] All { get; }

    public XBattleSmartBehaviour[] ForPhase(BattlePhase phase) => m_byPhase[(int)phase];

    private static bool HasHook(Type type, BattlePhase phase) => s_hasHook.GetOrAdd(type, static t =>
    {
        var (update, late) = (Overrides(t, "OnRenderFrameUpdate") || Overrides(t, "SmartUpdate"),
            Overrides(t, "OnLateRenderFrameUpdate"));
        return [update, update || Overrides(t, "OnLogicFrameUpdate"), late,
            late || Overrides(t, "OnLateLogicFrameUpdate")];
    })[(int)phase];

    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic,
            [])!.DeclaringType != typeof(XBattleSmartBehaviour);
}
