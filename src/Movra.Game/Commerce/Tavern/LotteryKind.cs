namespace Movra.Game;

/// <summary>
/// A type of draw in the tavern. Types 1, 2, 5 and 6 cost friendship points; 3, 4, 7 and 8 cost scrolls. In both
/// groups, a higher type draws more at once.
/// </summary>
internal readonly record struct LotteryKind(int Type)
{
    private const int PointsPerDraw = 5;

    public bool IsAdvanced => Type is 3 or 4 or 7 or 8;

    public bool IsSingle => Type is 1 or 3;

    /// <summary>Whether more than ten are drawn at once.</summary>
    public bool IsBatch => Type > 4;

    public string CurrencyItem => Costs.GetString("cost_type");

    public int Cost => Costs.GetInt("cost_num");

    public int DrawCount => IsAdvanced ? Cost : Cost / PointsPerDraw;

    public int OwnedCurrency => GlobalManager.main_actor!.GetZubItemController().GetItemCount(CurrencyItem);

    public bool IsAffordable => OwnedCurrency >= Cost;

    private JsonTree Costs => ConfigManager.GetConfig("f_hero_call", Type) ?? JsonTree.Empty;

    public static LotteryKind Single(bool isAdvanced) => new(isAdvanced ? 3 : 1);

    /// <summary>
    /// Returns the largest draw that the player can afford. The smallest result is the type with ten draws, even if it
    /// is too expensive.
    /// </summary>
    public static LotteryKind LargestAffordable(bool isAdvanced)
    {
        var tenDraws = isAdvanced ? 4 : 2;
        var smallerBatch = isAdvanced ? 7 : 5;
        return new(new LotteryKind(smallerBatch + 1).IsAffordable
            ? smallerBatch + 1 : new LotteryKind(smallerBatch).IsAffordable
            ? smallerBatch : tenDraws);
    }

    /// <summary>Shows the price on a button.</summary>
    public void ShowCost(SceneObject button)
    {
        button.SetSprite("ItemIcon", ItemTable.ItemIcon(CurrencyItem));
        button.SetText("NeedItemCount", Cost);
    }
}
