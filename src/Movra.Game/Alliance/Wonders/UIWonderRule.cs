namespace Movra.Game;

/// <summary>
/// Explains how long a wonder must be held and what its holder gains. This class only knows great and small wonders;
/// <see cref="UIWonderRule_new_map"/> takes its place if <see cref="GlobalManager.IS_NEW_MAP"/> is true.
/// </summary>
public class UIWonderRule : WorldScreen
{
    private const int KingRightCount = 5, SecondsPerMinute = 60, SecondsPerHour = 3600;

    protected string wonderID => Args.GetString("id");

    protected virtual WonderType Kind => wonderID == Wonders.GreatWonderId ? WonderType.Big : WonderType.Small;

    protected virtual string PeriodTable => "kelda_wonder";

    /// <summary>All wonders of the same kind, with their effects.</summary>
    protected virtual IEnumerable<(string Name, string Effects)> WonderEffects =>
        from wonder in ConfigManager.Table("kelda_wonder_coordinate").SubTrees()
        where wonder.Row.GetInt("type") == (int)Kind
        select (Wonders.GetNameAndPosition(wonder.Key),
            string.Join('\n', Wonders.FormatEffects(TitleController.GetEffects(wonder.Key))));

    /// <param name="wonderData">The next buffs of each temple, by the temple's id. Only needed for temples.</param>
    public static void Show(string id, JsonTree? wonderData) =>
        Open(GlobalManager.IS_NEW_MAP ? "WonderRuleUI_new_map" : "WonderRuleUI", "id", id, "wonderData", wonderData);

    protected override void Draw()
    {
        var isGreat = Kind == WonderType.Big;
        SetText("KingdomTitle", Text(wonderID == Wonders.GreatWonderId ? "Maincity_101" : "Maincity_102"));
        SetText("Tip1", Text($"wonder_desc_{(int)Kind}"));
        ShowTable("Periods", "KingdomInfoList", "Maincity_162", "Maincity_161",
            ConfigManager.Row(PeriodTable, $"{(int)Kind}").SubTrees().Select(static period => (
                Text(period.Row.GetInt("time_min") == 0 ? "Maincity_165" : "Maincity_166",
                    period.Row.GetInt("time_max") / SecondsPerHour),
                Text("company_free_time", period.Row.GetInt("time") / SecondsPerMinute))));
        SetText("KingdomPower", Text(isGreat ? "Maincity_163" : "Maincity_160"));
        ShowTable("Powers", "KingdomPowerList", isGreat ? "Maincity_164" : "Maincity_1_1",
            isGreat ? "word_explain" : Kind == WonderType.Temple ? "effect_strengthen_next" : "Maincity_1_2",
            isGreat ? Enumerable.Range(1, KingRightCount)
                .Select(static i => (Text($"king_right_name_{i}"), Text($"king_right_desc_{i}")))
                : WonderEffects);
        UpdateDescription();
    }

    protected virtual void UpdateDescription() => SetText("Tip2", Text($"wonder_status_{(int)Kind}"));

    private void ShowTable(string section, string list, string leftHeaderKey, string rightHeaderKey,
        IEnumerable<(string Left, string Right)> rows)
    {
        List(list).Fill(rows.Prepend((Text(leftHeaderKey), Text(rightHeaderKey))).Index(), static (line, row) =>
        {
            line.SetActive("caption", row.Index == 0);
            line.SetText("Lbl1", row.Item.Item1);
            line.SetText("Lbl2", row.Item.Item2);
        });
        SetActive(section, List(list).count > 1);
    }
}
