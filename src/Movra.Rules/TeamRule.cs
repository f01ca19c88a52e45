namespace Movra.Rules;

public static class TeamRule
{
    /// <summary>What the front, the middle and the back line try.</summary>
    private static readonly int[][] s_slots = [[1, 2, 0, 3, 4, 5, 7, 8, 6], [4, 3, 5, 7, 6, 8, 1, 0, 2],
        [7, 8, 6, 5, 4, 3, 2, 1, 0]];

    /// <summary>The slots of a team, the first one the best for a hero of this "formation_row".</summary>
    public static IReadOnlyList<int> SlotsFor(int row) => s_slots[Math.Clamp(row / 2 - 1, 0, s_slots.Length - 1)];
}
