namespace Movra.Game;

/// <summary>
/// Distributes one kind of experience item among the heroes, one item for each tap. The chosen items are sent to the
/// server when the screen closes.
/// </summary>
public class UIAddHeroListExp : HeroDialog
{
    private readonly Dictionary<string, int> m_heroUseItemDic = [];
    private string m_itemId = "";
    private int m_itemCount;

    /// <summary>
    /// Whether the last item was refused. While a hero is held down, this prevents the same message from being
    /// repeated.
    /// </summary>
    private bool m_isRefused;

    /// <param name="item">The item's entry in the bag, with "id" and "count".</param>
    public static void Show(JsonTree item) => UIMgr.instance.ShowUI("AddHeroListExpUI", item);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (!GlobalManager.isQuitting && GlobalManager.main_actor != null)
            foreach (var (hero, units) in m_heroUseItemDic)
                Heroes.AddHeroExp(hero, JsonTree.Create(m_itemId, units), null);
        m_heroUseItemDic.Clear();
    }

    protected override void Draw()
    {
        (m_itemId, m_itemCount) = (Args.GetString("id"), Args.GetInt("count"));
        m_heroUseItemDic.Clear();
        var heroes = Heroes.GetOwnHeros(static hero => hero.GetString("type") == "hero");
        List("list").Fill(heroes.OrderBy(static hero => Heroes.GetHeroCanAddExp(hero) == 0), (row, hero) =>
        {
            var box = row.GetWidget<XZubViewBox>("vb");
            box.showTip = box.Object.Need<TouchArea>().Enabled = false;
            box.SetHero(hero);
            row.SetText("name", Text(hero.GetString("name")));
            row.SetText("useCount", "");
            row.ShowExp(RealLevel(hero), hero.GetInt("exp"));
            row.SetListener(() => UseExpItem(hero, row));
            row.Need<XRepeatButton>().SetListener(times =>
            {
                if (times == 1 || !m_isRefused)
                    UseExpItem(hero, row);
            });
        });
    }

    /// <summary>Returns the hero's real level. The magic door raises only "lv", not the experience.</summary>
    private static int RealLevel(JsonTree hero) => hero.GetInt("old_lv", hero.GetInt("lv"));

    private void UseExpItem(JsonTree hero, SceneObject row)
    {
        var (id, unit) = (hero.GetString("id"), Row("item", m_itemId).GetInt("effect.hero_exp"));
        var given = m_heroUseItemDic.GetValueOrDefault(id);
        m_isRefused = m_itemCount < 1 || given * unit >= Heroes.GetHeroCanAddExp(hero);
        if (m_isRefused)
        {
            ShowMessage(m_itemCount < 1 ? Shortage.NotEnough(m_itemId) : "practice_heroClassMAX");
            return;
        }
        m_itemCount--;
        m_heroUseItemDic[id] = ++given;
        var exp = hero.GetInt("exp") + Math.Min(given * unit, Heroes.GetHeroCanAddExp(id));
        var level = HeroController.GetLevelByExp(exp);
        row.SetText("useCount", $"X{given:N0}");
        row.SetText("name",
            Text(hero.GetString("name")) + (level > RealLevel(hero) ? $"{Green} +{level - RealLevel(hero)}" : ""));
        row.ShowExp(level, exp);
    }
}
