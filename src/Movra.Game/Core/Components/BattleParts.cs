using System.Collections.Concurrent;
using System.Reflection;

namespace Movra.Game;

/// <summary>
/// Components that a battle steps one after the other, sorted by the phases in which they have something to do.
/// </summary>
internal sealed class BattleParts
{
    private static readonly ConcurrentDictionary<Type, bool[]> s_busy = new();

    private readonly XBattleSmartBehaviour[][] m_byPhase;

    public BattleParts(params XBattleSmartBehaviour?[] parts)
    {
        All = [.. parts.OfType<XBattleSmartBehaviour>()];
        m_byPhase = [.. Enum.GetValues<BattlePhase>()
            .Select(phase => Array.FindAll(All, part => IsBusy(part.GetType(), phase)))];
    }

    public XBattleSmartBehaviour[] All { get; }

    public XBattleSmartBehaviour[] In(BattlePhase phase) => m_byPhase[(int)phase];

    private static bool IsBusy(Type type, BattlePhase phase) => s_busy.GetOrAdd(type, static t =>
    {
        var (update, late) = (Overrides(t, "OnRenderFrameUpdate") || Overrides(t, "SmartUpdate"),
            Overrides(t, "OnLateRenderFrameUpdate"));
        return [update, update || Overrides(t, "OnLogicFrameUpdate"), late,
            late || Overrides(t, "OnLateLogicFrameUpdate")];
    })[(int)phase];

    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic,
            [])!.DeclaringType != typeof(XBattleSmartBehaviour);
}
