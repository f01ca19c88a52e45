using System.Collections.Concurrent;
using System.Reflection;

namespace Movra.Game;

/// <summary>
/// Components that a battle updates one after another. They are grouped by phase; each phase contains the components
/// that override one of its update methods.
/// </summary>
internal sealed class BattleComponents
{
    private static readonly ConcurrentDictionary<Type, bool[]> s_usedPhases = new();

    private readonly XBattleSmartBehaviour[][] m_byPhase;

    public BattleComponents(params XBattleSmartBehaviour?[] components)
    {
        All = [.. components.OfType<XBattleSmartBehaviour>()];
        m_byPhase = [.. Enum.GetValues<BattlePhase>()
            .Select(phase => Array.FindAll(All, component => OverridesPhaseMethod(component.GetType(), phase)))];
    }

    public XBattleSmartBehaviour[] All { get; }

    public XBattleSmartBehaviour[] ForPhase(BattlePhase phase) => m_byPhase[(int)phase];

    private static bool OverridesPhaseMethod(Type type, BattlePhase phase) => s_usedPhases.GetOrAdd(type, static t =>
    {
        var (hasUpdate, hasLateUpdate) = (Overrides(t, "OnRenderFrameUpdate") || Overrides(t, "SmartUpdate"),
            Overrides(t, "OnLateRenderFrameUpdate"));
        return [hasUpdate, hasUpdate || Overrides(t, "OnLogicFrameUpdate"), hasLateUpdate,
            hasLateUpdate || Overrides(t, "OnLateLogicFrameUpdate")];
    })[(int)phase];

    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic,
            [])!.DeclaringType != typeof(XBattleSmartBehaviour);
}
