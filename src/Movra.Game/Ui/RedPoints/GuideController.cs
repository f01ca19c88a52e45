namespace Movra.Game;

/// <summary>
/// The red points, a tree of dotted names: a feature marks "hero.7.up_lv", and the buttons that stand for "hero.7" and
/// "hero" show their point. The player can switch off a node with all below it.
/// </summary>
public partial class GuideController : XActorBehaviour
{
    public const string A_Ancient_Node = "Ancient.";
    public const string A_AncientWar = "AncientWar";
    public const string A_ZhongZhiChengCheng = "ZhongZhiChengCheng";
    public const string A_YuanGuDaShiJi = "YuanGuDaShiJi";
    public const string A_RongYuZhiZhan = "RongYuZhiZhan";

    private const string PointEvent = "ui_guide_point.";

    private readonly HashSet<string> m_marked = new(StringComparer.Ordinal);

    /// <summary>Marks or clears a node; those who listen to it or to a node above it hear of a change.</summary>
    public void SetHandleState(string fullNodeName, bool state)
    {
        if (state ? m_marked.Add(fullNodeName) : m_marked.Remove(fullNodeName))
            Object.FireEvent(PointEvent + fullNodeName, JsonTree.Empty);
    }

    /// <summary>Whether a node shows its point: for what is marked below it, or else for itself.</summary>
    public bool IsNeedHandle(string fullNodeName) => IsNeedHandle(fullNodeName, "");

    /// <summary>As above, as if another node and all above and below it weren't marked.</summary>
    public bool IsNeedHandle(string fullNodeName, string ignoreNodeName)
    {
        if (m_marked.Count == 0 || !GetFullNodeNameIsOpenState(fullNodeName))
            return false;
        var isAnyBelow = false;
        foreach (var marked in m_marked)
        {
            if (!IsBelow(marked, fullNodeName))
                continue;
            isAnyBelow = true;
            var isIgnored = marked == ignoreNodeName || IsBelow(marked, ignoreNodeName)
                || IsBelow(ignoreNodeName, marked);
            if (!isIgnored && GetFullNodeNameIsOpenState(marked))
                return true;
        }
        return !isAnyBelow && m_marked.Contains(fullNodeName);
    }

    /// <summary>Whether any of the player's heroes but one shows a point.</summary>
    public bool IsNeedHandleExceptHeroId(string heroId) => Object.FindHeroController()?.ownHero.GetKeys()
        .Exists(id => id != heroId && IsNeedHandle("hero." + id)) == true;

    public void SetEventListener(string fullNodeName, Component behaviour, CsCallbackFunc csfunc) =>
        Object.GetEventController().SetEventListener(PointEvent + fullNodeName, behaviour, csfunc);

    public void RemoveEventListener(string fullNodeName, Component behaviour, CsCallbackFunc csfunc) =>
        Object.GetEventController().RemoveEventListener(PointEvent + fullNodeName, behaviour, csfunc);

    private static bool IsBelow(string node, string above) =>
        above.Length > 0 && node.Length > above.Length && node[above.Length] == '.'
            && node.StartsWith(above, StringComparison.Ordinal);
}
