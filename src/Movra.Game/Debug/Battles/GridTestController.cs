namespace Movra.Game;

/// <summary>Tests the search for the cells in front of and behind a unit.</summary>
public class GridTestController : TestControllerBase
{
    public override IEnumerator Test()
    {
        yield return EnterBatteleState();
        yield return CreateAHero();
        yield return CreateBHero();
        TestFrontGrid();
    }

    public void TestFrontGrid()
    {
        var unit = m_bHero!;
        unit.SetPosition(CellCenter(0, 2));
        unit.SetForward(-Grid.GetForwardDirection());
        Grid.GetGridXZ(unit, out var x, out var z);
        Assert(Grid.GetFrontGrid(unit, 2) == GridManagerBase.ComposeGridID(x, z - 2));
        // The battlefield ends two cells in front of the unit.
        Assert(Grid.GetFrontGrid(unit, 4) == GridManagerBase.ComposeGridID(x, z - 2));
        Assert(Grid.GetRearGrid(unit, 2) == GridManagerBase.ComposeGridID(x, z + 2));
        Assert(Grid.GetRearGrid(unit, 4) == GridManagerBase.ComposeGridID(x, z + 4));
    }
}
