namespace Movra.Game;

/// <summary>
/// Keeps the badges of buttons (red points) as a tree of nodes with dotted names. If a feature marks the node
/// "hero.7.up_lv", the buttons for "hero.7" and "hero" also show a badge. Switching off a node also switches off
/// everything below it.
/// </summary>
public partial class GuideController : XActorBehaviour
{
    public const string A_Ancient_Node = "Ancient.";
    public const string A_AncientWar = "AncientWar";
    public const string A_ZhongZhiChengCheng = "ZhongZhiChengCheng";
    public const string A_YuanGuDaShiJi = "YuanGuDaShiJi";
    public const string A_RongYuZhiZhan = "RongYuZhiZhan";

    private const string RedPointEvent = "ui_guide_point.";

    private readonly HashSet<string> m_markedNodes = new(StringComparer.Ordinal);

    /// <summary>
    /// Marks or unmarks a node. A change fires an event, which also reaches the listeners of the node's ancestors.
    /// </summary>
    public void SetHandleState(string fullNodeName, bool state)
    {
        if (state ? m_markedNodes.Add(fullNodeName) : m_markedNodes.Remove(fullNodeName))
            Object.FireEvent(RedPointEvent + fullNodeName, JsonTree.Empty);
    }

    /// <summary>
    /// Whether a node shows its badge. It has to be switched on. If any nodes below it are marked, one of them has to
    /// be switched on too; otherwise the node itself has to be marked.
    /// </summary>
    public bool IsNeedHandle(string fullNodeName) => IsNeedHandle(fullNodeName, "");

    /// <summary>
    /// Like <see cref="IsNeedHandle(string)"/>, but treats marked nodes below the node as switched off if they are the
    /// ignored node, its ancestors or its descendants.
    /// </summary>
    public bool IsNeedHandle(string fullNodeName, string ignoreNodeName)
    {
        if (m_markedNodes.Count == 0 || !GetFullNodeNameIsOpenState(fullNodeName))
            return false;
        var hasMarkedBelow = false;
        foreach (var marked in m_markedNodes)
        {
            if (!IsBelow(marked, fullNodeName))
                continue;
            hasMarkedBelow = true;
            var isIgnored = marked == ignoreNodeName || IsBelow(marked, ignoreNodeName)
                || IsBelow(ignoreNodeName, marked);
            if (!isIgnored && GetFullNodeNameIsOpenState(marked))
                return true;
        }
        return !hasMarkedBelow && m_markedNodes.Contains(fullNodeName);
    }

    /// <summary>Whether any of the player's heroes except the given one shows a badge.</summary>
    public bool IsNeedHandleExceptHeroId(string heroId) => Object.FindHeroController()?.ownHero.GetKeys()
        .Exists(id => id != heroId && IsNeedHandle("hero." + id)) == true;

    public void SetEventListener(string fullNodeName, Component behaviour, CsCallbackFunc csfunc) =>
        Object.GetEventController().SetEventListener(RedPointEvent + fullNodeName, behaviour, csfunc);

    public void RemoveEventListener(string fullNodeName, Component behaviour, CsCallbackFunc csfunc) =>
        Object.GetEventController().RemoveEventListener(RedPointEvent + fullNodeName, behaviour, csfunc);

    private static bool IsBelow(string node, string above) =>
        above.Length > 0 && node.Length > above.Length && node[above.Length] == '.'
            && node.StartsWith(above, StringComparison.Ordinal);
}
