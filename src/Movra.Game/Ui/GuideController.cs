namespace Movra.Game;

/// <summary>The tree of red points.</summary>
public class GuideController : XActorBehaviour
{
    private readonly Dictionary<string, int> m_nodeStates = [];

    /// <summary>Whether something at a node or below it waits for the player.</summary>
    public bool IsNeedHandle(string fullNodeName) => m_nodeStates.GetValueOrDefault(fullNodeName) > 0;

    /// <summary>Hears when a node or what lies below it changes.</summary>
    public void SetEventListener(string fullNodeName, Component behaviour, CsCallbackFunc csfunc) =>
        Object.GetEventController()!.SetEventListener("ui_guide_point." + fullNodeName, behaviour, csfunc);

    /// <summary>Whether the player wants to see a red point of the ancient realm.</summary>
    public bool GetAncientRedOpenState(string node) =>
        PreferenceStore.Current.GetInt($"RedPointOpenState.{ZubPropController.uidk}.Ancient.{node}", 1) == 1;

    /// <summary>Marks or clears a node such as "hero.101.activate"; those above it count their marks.</summary>
    public void SetHandleState(string fullNodeName, bool state)
    {
        if (m_nodeStates.GetValueOrDefault(fullNodeName) > 0 == state)
            return;
        m_nodeStates[fullNodeName] = state ? 1 : 0;
        for (var dot = fullNodeName.IndexOf('.'); dot >= 0; dot = fullNodeName.IndexOf('.', dot + 1))
        {
            var above = fullNodeName[..dot];
            if (state || m_nodeStates.ContainsKey(above))
                m_nodeStates[above] = Math.Max(0, m_nodeStates.GetValueOrDefault(above) + (state ? 1 : -1));
        }
        Object.FireEvent("ui_guide_point." + fullNodeName, JsonTree.Empty);
    }
}
