namespace Movra.Server;

internal sealed partial record Hero
{
    private const int LegionSkills = 5;

    /// <summary>
    /// Returns what the hero's five legion skills add to a buff of his army. Without stars, the skills are one quality
    /// below the hero's; each star raises one of them to his quality.
    /// </summary>
    public double LegionBonus(string buff) =>
        Enumerable.Range(LegionSkills * Quality + Star - LegionSkills + 1, LegionSkills)
            .Where(number => number > LegionSkills).Select(number => Tables["skill_legion"][Row.Text("sk" + number)])
            .Sum(skill => skill.At("effect").Members().Where(effect => $"{skill.Int("target_f")}_{effect.Key}" == buff)
                .Sum(effect => (double)effect.Value!));
}
