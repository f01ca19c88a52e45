namespace Movra.Game;

public enum PhyItemType
{
    Lava = 1,
    Water = 2,
    Stone = 3,
    Gold = 4,
}
