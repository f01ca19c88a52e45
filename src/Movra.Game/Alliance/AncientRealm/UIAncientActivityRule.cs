namespace Movra.Game;

/// <summary>The buffs and items that the stages of the rebuilding bring.</summary>
public class UIAncientActivityRule : RealmScreen
{
    public static void Show() => Open("AncientActivityRule");

    public override void UpdateUI() => List("list").Fill(
        Table("ancient_unity").Branches().Index().SelectMany(static stage => Entries(stage.Index + 1, stage.Item.Row)),
        static (line, entry) =>
        {
            line.PaintOrHide("icon_buff", entry.Icon);
            line.Put("label_step", entry.Value is null ? entry.Name : "");
            line.Put("label_buff_key", entry.Value is null ? "" : entry.Name);
            line.Put("label_buff_value", entry.Value ?? "");
        });

    /// <summary>The heading has no value.</summary>
    private static IEnumerable<(string Icon, string Name, string? Value)> Entries(int number, JsonTree stage)
    {
        if (!stage.IsEmpty)
            yield return ("", Text($"p{number}_ancient"), null);
        foreach (var (buff, value) in EffectRows.Each(stage))
        {
            var type = Table("kelda_buff_type", buff);
            var size = type.GetInt("percentage") == 1 ? $"{value * 100:0.00}%" : $"{value:0}";
            yield return (type.GetString("pic_key", "prop_shield"), Text("buff_name_" + buff), size);
        }
        foreach (var good in stage.Branches().SelectMany(static row => row.Row.Goods("reward")))
            yield return (Table("item", good.id).GetString("iconName"), ItemName(good.id), $"{good.count}");
    }
}
