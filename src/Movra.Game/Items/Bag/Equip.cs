namespace Movra.Game;

/// <summary>A stack of equal pieces of hero equipment.</summary>
/// <param name="Uids">The unique ids of the pieces.</param>
/// <param name="Item">The data of the first piece, which stands for all.</param>
public sealed record Equip(int TempId, string Id, List<string> Uids, int TotalExp, int Count, JsonTree Item)
{
    public int Count { get; set; } = Count;

    /// <summary>The level of the pieces.</summary>
    public int lv => HeroController.GetHeroEquipLv(Item);
}
