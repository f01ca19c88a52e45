namespace Movra.Game;

/// <summary>
/// A way to draw: 1, 2, 5 and 6 for friendship points, 3, 4, 7 and 8 for scrolls, each from one draw to many.
/// </summary>
internal readonly record struct LotteryKind(int Type)
{
    private const int PointsPerDraw = 5;

    public bool IsAdvanced => Type is 3 or 4 or 7 or 8;

    public bool IsSingle => Type is 1 or 3;

    /// <summary>More than ten at once.</summary>
    public bool IsBatch => Type > 4;

    public string Item => Costs.GetString("cost_type");

    public int Cost => Costs.GetInt("cost_num");

    public int Draws => IsAdvanced ? Cost : Cost / PointsPerDraw;

    public int Owned => GlobalManager.main_actor!.GetZubItemController().GetItemCount(Item);

    public bool IsAffordable => Owned >= Cost;

    private JsonTree Costs => ConfigManager.GetConfig("f_hero_call", Type) ?? JsonTree.Empty;

    public static LotteryKind One(bool isAdvanced) => new(isAdvanced ? 3 : 1);

    /// <summary>The most that the player can pay for, and ten at least.</summary>
    public static LotteryKind Many(bool isAdvanced)
    {
        var ten = isAdvanced ? 4 : 2;
        var batch = isAdvanced ? 7 : 5;
        return new(new LotteryKind(batch + 1).IsAffordable ? batch + 1 : new LotteryKind(batch).IsAffordable
            ? batch : ten);
    }

    /// <summary>Writes the price on a button.</summary>
    public void ShowCost(SceneObject button)
    {
        button.SetSprite("ItemIcon", ItemTable.ItemIcon(Item));
        button.SetText("NeedItemCount", Cost);
    }
}
