using System.Collections.Concurrent;
using System.Reflection;

namespace Movra.Game;

/// <summary>In which phases of a battle step a component class has something to do by itself.</summary>
internal readonly record struct BattlePhases(bool Update, bool LateUpdate)
{
    private static readonly ConcurrentDictionary<Type, BattlePhases> s_known = new();

    public static BattlePhases Of(Type type) => s_known.GetOrAdd(type, static t => new BattlePhases(
        Overrides(t, "OnRenderFrameUpdate") || Overrides(t, "OnLogicFrameUpdate") || Overrides(t, "SmartUpdate"),
        Overrides(t, "OnLateRenderFrameUpdate") || Overrides(t, "OnLateLogicFrameUpdate")));

    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic, [])!.DeclaringType != typeof(XBattleSmartBehaviour);
}
