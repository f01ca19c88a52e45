namespace Movra.Game;

/// <summary>Lists the buffs and items that players get for each stage of rebuilding the ancient kingdom.</summary>
public class UIAncientActivityRule : RealmScreen
{
    public static void Show() => Open("AncientActivityRule");

    public override void UpdateUI() => List("list").Fill(
        Table("ancient_unity").SubTrees().Index()
            .SelectMany(static stage => GetStageLines(stage.Index + 1, stage.Item.Row)),
        static (line, entry) =>
        {
            line.SetSpriteOrHide("icon_buff", entry.Icon);
            line.SetText("label_step", entry.Value is null ? entry.Name : "");
            line.SetText("label_buff_key", entry.Value is null ? "" : entry.Name);
            line.SetText("label_buff_value", entry.Value ?? "");
        });

    /// <summary>
    /// Returns the lines of a stage: a heading without a value, then the stage's buffs and reward items.
    /// </summary>
    private static IEnumerable<(string Icon, string Name, string? Value)> GetStageLines(int stageNumber, JsonTree stage)
    {
        if (!stage.IsEmpty)
            yield return ("", Text($"p{stageNumber}_ancient"), null);
        foreach (var (buff, value) in EffectRows.EnumerateBuffs(stage))
        {
            var type = Table("kelda_buff_type", buff);
            var size = type.GetInt("percentage") == 1 ? $"{value * 100:0.00}%" : $"{value:0}";
            yield return (type.GetString("pic_key", "prop_shield"), Text("buff_name_" + buff), size);
        }
        foreach (var good in stage.SubTrees().SelectMany(static row => row.Row.Goods("reward")))
            yield return (Table("item", good.id).GetString("iconName"), ItemName(good.id), $"{good.count}");
    }
}
