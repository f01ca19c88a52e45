namespace Movra.Game;

/// <summary>
/// Distributes experience items of one kind among the heroes. Each tap on a hero uses one item. The items are sent to
/// the server when the screen closes.
/// </summary>
public class UIAddHeroListExp : HeroDialog
{
    private readonly Dictionary<string, int> m_heroUseItemDic = [];
    private string m_itemId = "";
    private int m_itemCount;

    /// <summary>
    /// Whether the last tap was refused. While the player keeps pressing a hero, this prevents the same message from
    /// being repeated.
    /// </summary>
    private bool m_isRefused;

    /// <param name="item">The item's entry in the bag, with "id" and "count".</param>
    public static void Show(JsonTree item) => UIMgr.instance.ShowUI("AddHeroListExpUI", item);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (!GlobalManager.isQuitting && GlobalManager.main_actor != null)
            foreach (var (hero, count) in m_heroUseItemDic)
                Heroes.AddHeroExp(hero, JsonTree.Create(m_itemId, count), null);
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

    /// <summary>
    /// Returns the level that matches the hero's experience. For a hero in the magic door, this is "old_lv", because
    /// "lv" is the raised level.
    /// </summary>
    private static int RealLevel(JsonTree hero) => hero.GetInt("old_lv", hero.GetInt("lv"));

    private void UseExpItem(JsonTree hero, SceneObject row)
    {
        var (id, expPerItem) = (hero.GetString("id"), Row("item", m_itemId).GetInt("effect.hero_exp"));
        var usedCount = m_heroUseItemDic.GetValueOrDefault(id);
        m_isRefused = m_itemCount < 1 || usedCount * expPerItem >= Heroes.GetHeroCanAddExp(hero);
        if (m_isRefused)
        {
            ShowMessage(m_itemCount < 1 ? Shortage.GetNotEnoughMessage(m_itemId)
                : hero.GetInt("old_lv") > 0 ? "msg_magicGate_tips_5" : "practice_heroClassMAX");
            return;
        }
        m_itemCount--;
        m_heroUseItemDic[id] = ++usedCount;
        var exp = hero.GetInt("exp") + Math.Min(usedCount * expPerItem, Heroes.GetHeroCanAddExp(id));
        var level = HeroController.GetLevelByExp(exp);
        row.SetText("useCount", $"X{usedCount:N0}");
        row.SetText("name",
            Text(hero.GetString("name")) + (level > RealLevel(hero) ? $"{Green} +{level - RealLevel(hero)}" : ""));
        row.ShowExp(level, exp);
    }
}
