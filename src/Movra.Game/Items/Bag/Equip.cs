namespace Movra.Game;

/// <summary>A stack of equal pieces of hero equipment.</summary>
/// <param name="Uids">The pieces.</param>
/// <param name="Item">The first piece.</param>
public sealed record Equip(int TempId, string Id, List<string> Uids, int TotalExp, int Count, JsonTree Item)
{
    public int Count { get; set; } = Count;

    /// <summary>The level of the pieces; 0 for items of experience.</summary>
    public int lv => HeroController.GetHeroEquipLv(Item);
}
