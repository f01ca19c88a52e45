/*
 * Adds a fixed set of resource paths, each with its kind, to a preload dictionary that the caller
 * passes in.
 */
namespace Movra.Game;

/// <summary>What flies up from the battlefield: loot and combat texts.</summary>
public static class HudMgr
{
    private static readonly string[] s_templates =
        ["cssRoot/loot_item", "cssRoot/loot_money", "cssRoot/flow_item", "cssRoot/flow_tip", "cssRoot/flow_combat_tip"];

    public static void GetPreLoadResource(Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads)
    {
        // Assigning by index accepts a path that is already listed, where Add would throw.
        foreach (var path in s_templates)
            preloads[path] = WaitForLoadLevel.enProloadTypes.Template;
        preloads["texture/mask/hero_circle_mask"] = WaitForLoadLevel.enProloadTypes.Texture;
    }
}
