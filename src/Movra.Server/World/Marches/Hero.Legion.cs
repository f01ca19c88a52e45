namespace Movra.Server;

internal sealed partial record Hero
{
    private const int LegionSkills = 5;

    /// <summary>
    /// Returns what the hero's legion skills add to a buff of his army. He has five, at first of the previous quality;
    /// each star raises one of them to his own quality.
    /// </summary>
    public double LegionBonus(string buff) =>
        Enumerable.Range(LegionSkills * Quality + Star - LegionSkills + 1, LegionSkills)
            .Where(place => place > LegionSkills).Select(place => Tables["skill_legion"][Row.Text("sk" + place)])
            .Sum(skill => skill.At("effect").Members().Where(effect => $"{skill.Int("target_f")}_{effect.Key}" == buff)
                .Sum(effect => (double)effect.Value!));
}
