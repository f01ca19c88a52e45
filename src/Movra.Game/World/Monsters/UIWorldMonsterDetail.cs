/*
 * Fills a screen with the name, picture, story and condition text of one monster type, which Show
 * hands to Draw through the screen's arguments.
 */
namespace Movra.Game;

/// <summary>Describes a type of monster.</summary>
public class UIWorldMonsterDetail : WorldScreen
{
    private const int Golem = 11;

    public static void Show(int monsterType) => Open("WorldMonsterDetailUI", "monsterType", monsterType);

    protected override void Draw()
    {
        var type = Args.GetInt("monsterType");
        // A type without a row falls back to the empty tree, so the lookups below don't meet null.
        var row = WorldController.GetMonsterCfg(type, 1) ?? JsonTree.Empty;
        SetText("MonsterName", Text(row.GetString("name_key")));
        SetSprite("TileIcon", row.GetString("res_path") + "_stand_01");
        SetText("MonsterDesc", Text(ZubMonsterController.GetMonsterDesc(type)));
        SetText("MonsterCondition", Text(type == Golem ? "monster_world_rule1" : "dungeon_function_9"));
    }
}
