/*
 * Builds one text from five skills, based on the hero's quality and star. Draw and ChangeHero both
 * end in ShowHero, which stores the id so that the next tap on an arrow button starts from the
 * hero on display. LegionSkill decides what is unlocked and formats the lines.
 */
namespace Movra.Game;

/// <summary>
/// Lists the five legion skills of a hero's quality: their active effects, and the effects that the next stars or the
/// next quality will unlock.
/// </summary>
public class UILegionInfo : HeroSheet
{
    private const string Indent = "    ";

    private string m_heroId = "";

    public static void Show(string hero_id, List<string>? m_heroIds) =>
        UIMgr.instance.ShowUI("LegionInfoUI", JsonTree.Create("id", hero_id, "m_heroIds", m_heroIds));

    public void ChangeHero(int step) => ShowHero(HeroPager.ChangeHero(Args.GetStringList("m_heroIds"), m_heroId, step));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("preHeroBtn", () => ChangeHero(-1));
        OnTap("nextHeroBtn", () => ChangeHero(1));
    }

    protected override void Draw() => ShowHero(Args.GetString("id"));

    private void ShowHero(string id)
    {
        m_heroId = id;
        var row = Row("hero", id);
        // Without server data the hero's own row is read, with 1 for a missing quality or star.
        var hero = Heroes.GetHeroServerDataByID(id) ?? row;
        var (quality, star) = (hero.GetInt("quality", 1), hero.GetInt("star", 1));
        SetText("heroName", Text(row.GetString("name")));
        var hasNext = quality < Heroes.MaxQualityOf(row);
        // A skill's counterpart in the next quality lies five indexes further: 7 pairs with 12,
        // and with 2 in the previous quality. The checks on hasNext and quality keep these lookups
        // within the hero's qualities.
        SetText("skillDesc", string.Concat(LegionSkill.GetHeroLegionSkills(row, quality).Select(skill =>
            $"{XColorTable.HeroQualityToBBCode(quality)}{skill.Name}[-]\n" + (skill.IsUnlocked(quality, star)
                ? skill.ActiveLines(Indent) + (hasNext ? new LegionSkill(row, skill.Index + 5).LockedLines(Indent) : "")
                : (quality > 1 ? new LegionSkill(row, skill.Index - 5).ActiveLines(Indent) : "")
                    + skill.LockedLines(Indent)))).TrimEnd());
    }
}
