namespace Movra.Game;

/// <summary>
/// Draws a skill of the alliance with its energy, or with the remaining time while the skill is active.
/// </summary>
public class XUnionTechTreeSkillCell : XUnionTechTreeCell
{
    public override void SetInfo(string techid, JsonTree levels, int lv, int max_colunm)
    {
        var row = levels.GetSubJsonTree($"{lv}")!;
        var isActive = Union.IsSkillActive(techid);
        var energy = Union.GetTechEnergyById(techid);
        var needed = row.GetInt("POINT_E");
        Draw(techid, row, max_colunm, lv < 1 ? "shut" : isActive ? "busy" : energy >= needed ? "done" : "open");
        xSubObject("Select").SetActive(isActive);
        if (lv < 1)
            SetBar(0, "");
        else
            SetBar((float)energy / needed, NumberFormat.Fraction(energy, needed));
        ShowCountdown(isActive ? Union.groupTech.GetInt("skill_end_time") : 0,
            left => SetBar(0, ((float)left / row.GetInt("buff_time")).ToString("0%", CultureInfo.InvariantCulture)));
    }
}
