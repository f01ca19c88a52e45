namespace Movra.Rules;

public static class TeamRule
{
    /// <summary>The slots in order of preference, for heroes of the front, middle and back row.</summary>
    private static readonly int[][] s_slots = [[1, 2, 0, 3, 4, 5, 7, 8, 6], [4, 3, 5, 7, 6, 8, 1, 0, 2],
        [7, 8, 6, 5, 4, 3, 2, 1, 0]];

    /// <summary>Returns the slots of a team in order of preference, for a hero with this "formation_row".</summary>
    public static IReadOnlyList<int> SlotsFor(int row) => s_slots[Math.Clamp(row / 2 - 1, 0, s_slots.Length - 1)];
}
