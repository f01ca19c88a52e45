/*
 * Checks how grid cells are packed into one number and how a unit finds the cells before and
 * behind it.
 */
using System.Numerics;

namespace Movra.Game.Tests.Core;

public class BattleGridTests : HostTest
{
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 0, 1)]
    [InlineData(-1, 0, 65534)]
    [InlineData(0, 1, 65536)]
    [InlineData(0, -1, -131072)]
    [InlineData(-1, -1, -65538)]
    [InlineData(-32767, 32767, 2147450880)]
    public void Cell_and_id_convert_into_each_other(int x, int z, int id)
    {
        // The upper 16 bits hold z and the lower 16 bits x. A negative n is stored as 65535 - |n|,
        // so x = -1 gives 65534, and (-1, -1) gives -131072 + 65534 = -65538.
        Assert.Equal(id, GridManagerBase.ComposeGridID(x, z));
        GridManagerBase.GetGridXZ(id, out var convertedX, out var convertedZ);
        Assert.Equal((x, z), (convertedX, convertedZ));
    }

    [Fact]
    public void Front_and_rear_cells_stop_at_the_edge_of_the_field()
    {
        var grid = new SceneObject("grid").AddComponent<GridManager>();
        grid.SetRefObject(new SceneObject("HeroSpawnPoint"));
        var unit = new SceneObject("unit");
        unit.SetPosition(grid.GetGridCenter(1, 88));

        // Three cells ahead of 88 would be 91, but the field ends at 90 here, so the result stops
        // there.
        Assert.Equal(GridManagerBase.ComposeGridID(1, 90), unit.GetFrontGrid(3));
        Assert.Equal(GridManagerBase.ComposeGridID(1, 85), unit.GetRearGrid(3));
        Assert.Null(unit.GetFrontGridPosition(0));
        unit.SetForward(-Vector3.UnitZ);
        Assert.Equal(grid.GetGridCenter(1, 87), unit.GetFrontGridPosition(1));
        unit.SetPosition(grid.GetGridCenter(9, 88));
        // No cell packs to -1, so it can stand for "none".
        Assert.Equal(-1, unit.GetFrontGrid(1));
    }
}
