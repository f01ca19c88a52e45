/*
 * Stores an on/off value per node in PreferenceStore and reports changes as events. The public
 * setters and getters build a node name and go through SetRedPointOpenState and
 * GetRedPointOpenState, while IsNeedHandle calls GetFullNodeNameIsOpenState to hide badges at or
 * below a switched-off node.
 */
namespace Movra.Game;

// Switches of the nodes in the tree of badges (red points). They are saved for each player.
public partial class GuideController
{
    private const string SwitchPrefix = "RedPointOpenState.";

    public void SetRedPointOpenState(string fullNodeName, bool isOn)
    {
        PreferenceStore.Current.SetInt(GetPreferenceKey(fullNodeName), isOn ? 1 : 0);
        // For "hero.7" this fires "ui_guide_point.RedPointOpenState.hero.7", apart from the event
        // for its mark, and does so even if the value is unchanged.
        Object.FireEvent(RedPointEvent + SwitchPrefix + fullNodeName, JsonTree.Create("state", isOn));
    }

    public void SetHeroRedPointOpenState(string hero_id, bool isOn)
    {
        SetRedPointOpenState("hero." + hero_id, isOn);
        SetRedPointOpenState("strength_hero." + hero_id, isOn);
    }

    public bool GetHeroRedPointOpenState(string hero_id) => GetRedPointOpenState("hero." + hero_id);

    public bool GetGemRedOpenState() => GetRedPointOpenState("OpenGemRedState");

    public void SetGemRedOpenState(bool isOn) => SetRedPointOpenState("OpenGemRedState", isOn);

    public bool GetAncientRedOpenState(string nodeName) => GetRedPointOpenState(A_Ancient_Node + nodeName);

    public void SetAncientRedOpenState(string nodeName, bool isOn) =>
        SetRedPointOpenState(A_Ancient_Node + nodeName, isOn);

    private static string GetPreferenceKey(string fullNodeName) =>
        $"{SwitchPrefix}{ZubPropController.uidk}.{fullNodeName}";

    /// <summary>
    /// A node without a saved value counts as on.
    /// </summary>
    private static bool GetRedPointOpenState(string fullNodeName) =>
        PreferenceStore.Current.GetInt(GetPreferenceKey(fullNodeName), 1) != 0;

    /// <summary>Whether a node and all nodes above it in the tree are switched on.</summary>
    private static bool GetFullNodeNameIsOpenState(string fullNodeName)
    {
        // For "hero.7.up_lv" this checks "hero", then "hero.7"; the full name follows after the
        // loop.
        for (var dot = fullNodeName.IndexOf('.'); dot >= 0; dot = fullNodeName.IndexOf('.', dot + 1))
            if (!GetRedPointOpenState(fullNodeName[..dot]))
                return false;
        return GetRedPointOpenState(fullNodeName);
    }
}
