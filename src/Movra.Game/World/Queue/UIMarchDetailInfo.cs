/*
 * Fills two lists from the formation inside the "march_info" argument: soldiers with their
 * numbers, and heroes looked up by id.
 */
namespace Movra.Game;

/// <summary>Lists the soldiers and heroes of a march or camp.</summary>
public class UIMarchDetailInfo : WorldScreen
{
    public static void ShowUI(JsonTree marchInfo) => Open("MarchDetailInfoUI", "march_info", marchInfo);

    protected override void Draw()
    {
        List("SoldierList").Fill(Args.GetSubJsonTreeList("march_info.formation.soldier"), static (row, kind) =>
        {
            // An entry holds the soldier's id in "k" and the number in "v". An id without
            // configuration keeps its row and number but gets no name.
            var soldier = ConfigManager.GetConfig("soldier", kind.GetString("k"));
            row.GetWidget<Sprite>("SoldierIcon")
                .SetSpriteName(soldier == null ? "null" : "Rect" + soldier.GetString("head"));
            row.SetText("SoldierName", soldier == null ? "" : Text(soldier.GetString("name")));
            row.SetText("SoldierNum", kind.GetInt("v"));
        });
        // False sorts before true, so the lord's own hero comes first; the sort is stable and the
        // others keep their order. OfType drops ids for which no hero is found.
        var heroes = Args.GetSubJsonTreeList("march_info.formation.hero").Select(hero => hero.GetString("k"))
            .OrderBy(id => id != Lord.lordHero).Select(Heroes.GetHeroByID).OfType<JsonTree>().ToList();
        SetActive("HeroList", heroes.Count > 0);
        List("HeroList")
            .Fill(heroes,
                static (cell, hero) => cell.Need<XHeroHead>().SetHead(hero, true, true, "", false, true, true));
    }
}
