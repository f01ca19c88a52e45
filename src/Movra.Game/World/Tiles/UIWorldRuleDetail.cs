namespace Movra.Game;

/// <summary>Explains the rules of a resource cell or a lair.</summary>
public class UIWorldRuleDetail : WorldScreen
{
    public static void Show(JsonTree BlockData) => Open("WorldRuleDetailUI", "BlockData", BlockData);

    public static void Show(string str) => Open("WorldRuleDetailUI", "desc", str);

    protected override void Draw() =>
        SetText("RuleDesc",
            Text(Args.GetSubJsonTree("BlockData") is { } cell ? GetTextKey(cell) : Args.GetString("desc")));

    private static string GetTextKey(JsonTree cell)
    {
        var id = World.GetMapGridData(cell.GetInt("k"), cell.GetInt("x"), cell.GetInt("y"))?.GetString("info.id") ?? "";
        return (cell.CellType(), ConfigManager.Table("kelda_lair").GetInt(id + ".lair_type")) switch
        {
            (MAP_TP.RES, _) => "teleport_function_res_" + id,
            (MAP_TP.BOSS, 1) => "dungeon_function_7",
            (MAP_TP.BOSS, 2) => "NightFall_tips4",
            (MAP_TP.BOSS, 3) => "activity_traitor_tips9",
            _ => "undefined",
        };
    }
}
