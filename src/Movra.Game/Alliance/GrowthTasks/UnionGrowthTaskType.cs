/*
 * Gives names to the numbers in the config column "type", which is cast to this enum, so values
 * must match that data.
 */
namespace Movra.Game;

public enum UnionGrowthTaskType
{
    DemolishedUnionBuilding = 1,
    UnionPower,
    UnionFlagNum,
    UnionResMineNum,
}
