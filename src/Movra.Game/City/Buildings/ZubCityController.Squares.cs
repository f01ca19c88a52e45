namespace Movra.Game;

// The soldiers at home stand in squares on the parade ground.
public partial class ZubCityController
{
    private const int SoldiersPerFigure = 100;
    private const int FiguresPerSquare = 9;

    /// <summary>All classes. Those with equal numbers of soldiers line up in this order.</summary>
    private static readonly SoldierType[] s_paradeOrder =
        [SoldierType.infantry, SoldierType.pikeman, SoldierType.archer, SoldierType.mage, SoldierType.cavalry];

    /// <summary>The squares, in the order of their positions on the parade ground.</summary>
    public static List<SoldierSquareData> soldierSquares { get; } = [];

    public static SoldierSquareData GetSoldierSquareData(SoldierType type, int number) => new(type, number);

    /// <summary>
    /// Creates the squares of one class. The larger its share of the army, the more squares it can have.
    /// </summary>
    public static IEnumerable<SoldierSquareData> CalcSoldierSquareData(SoldierType type, int soldierNum,
        int totalNumber)
    {
        var maxSquares = ((float)soldierNum / totalNumber) switch
        {
            >= 1 => 12,
            >= 0.5f => 6,
            >= 1 / 3f => 4,
            >= 0.25f => 3,
            >= 0.125f => 2,
            _ => 1,
        };
        var figures = (soldierNum - 1) / SoldiersPerFigure + 1;
        for (; figures > 0 && maxSquares > 0; maxSquares--, figures -= FiguresPerSquare)
            yield return GetSoldierSquareData(type, Math.Min(figures, FiguresPerSquare));
    }

    public void UpdateSoldierSqureInfo()
    {
        var counts = new int[s_paradeOrder.Length + 1];
        foreach (var (id, value) in SoldierList)
            if (value is JsonTree soldiers && soldiers.GetInt("curnum") is > 0 and var count
                && ConfigManager.GetConfig("soldier", id)?.GetInt("type") is > 0 and var type && type < counts.Length)
                counts[type] += count;
        var total = counts.Sum();
        soldierSquares.Clear();
        foreach (var type in s_paradeOrder.Where(type => counts[(int)type] > 0)
            .OrderByDescending(type => counts[(int)type]))
            soldierSquares.AddRange(CalcSoldierSquareData(type, counts[(int)type], total));
        Object.FireEvent("soldier_square_change", null);
    }
}
