namespace Movra.Game;

/// <summary>The level that a piece of equipment would reach with additional experience, and what that costs.</summary>
/// <param name="Exp">The experience within that level, out of <paramref name="MaxExp"/>. At the highest level the two
/// are equal.</param>
public readonly record struct EquipExpPreview(int Level, int Exp, int MaxExp, int Money)
{
    /// <summary>Calculates the preview. Experience beyond the highest level is ignored and costs nothing.</summary>
    public static EquipExpPreview Calculate(JsonTree piece, long addedExp)
    {
        var currentExp = piece.GetInt("exp");
        var totalExp = 0L;
        var levels = new List<(long Start, long End, double Rate)>();
        foreach (var (_, row) in ConfigManager.Table("hero_eq").SubTree(piece.GetString("id")).SubTrees())
            levels.Add((totalExp, totalExp += row.GetInt("cost_exp"), row.GetDouble("coefficient")));

        var money = (int)PriceRule.EquipmentExpCost(levels, currentExp, currentExp + addedExp);
        var levelIndex = levels.FindIndex(level => currentExp + addedExp < level.End);
        var (start, end, _) = levelIndex < 0 ? levels[^1] : levels[levelIndex];
        return levelIndex < 0
            ? new EquipExpPreview(levels.Count - 1, (int)(end - start), (int)(end - start), money)
            : new EquipExpPreview(levelIndex - 1, (int)(currentExp + addedExp - start), (int)(end - start), money);
    }
}
