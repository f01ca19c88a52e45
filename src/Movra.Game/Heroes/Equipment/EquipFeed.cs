namespace Movra.Game;

/// <summary>Where some more experience would bring a piece, and what that costs.</summary>
/// <param name="Exp">Within the level that is being filled, of <paramref name="MaxExp"/>. At the top the two are equal.</param>
public readonly record struct EquipFeed(int Level, int Exp, int MaxExp, int Money)
{
    /// <summary>Each level charges its own rate for what goes into it; what is beyond the top is free, and lost.</summary>
    public static EquipFeed Of(JsonTree piece, long added)
    {
        var (id, level) = (piece.GetString("id"), HeroController.GetHeroEquipLv(piece));
        var inside = piece.GetInt("exp") - HeroController.GetHeroEquipLvTotalExp(id, level);
        var (exp, money) = (inside + added, -(RowOf(level + 1)?.GetFloat("coefficient") ?? 0) * inside);
        for (; RowOf(level + 1) is { } row; level++)
        {
            var cost = row.GetInt("cost_exp");
            money += row.GetFloat("coefficient") * Math.Min(exp, cost);
            if (exp < cost)
                return new EquipFeed(level, (int)exp, cost, (int)MathF.Round(money));
            exp -= cost;
        }
        var last = RowOf(level)?.GetInt("cost_exp") ?? 0;
        return new EquipFeed(level, last, last, (int)MathF.Round(money));

        JsonTree? RowOf(int lv) => ConfigManager.GetConfig("hero_eq", $"{id}.{lv}");
    }
}
