namespace Movra.Game;

/// <summary>A stack of identical pieces of hero equipment.</summary>
/// <param name="Uids">The unique ids of the pieces.</param>
/// <param name="Item">The data of the first piece. All pieces of the stack have the same kind and experience.</param>
public sealed record Equip(int TempId, string Id, List<string> Uids, int TotalExp, int Count, JsonTree Item)
{
    public int Count { get; set; } = Count;

    public int lv => HeroController.GetHeroEquipLv(Item);
}
