/*
 * Collects the player's choices in m_changeValue and applies them when "btn_ok" is tapped. OnShow
 * empties the collection, so choices left from an earlier visit are dropped. A redraw caused by a
 * change of "heroView.had" keeps the pending ones, because ShowHeroes passes the same tree to the
 * new rows.
 */
namespace Movra.Game;

/// <summary>Lets the player choose which heroes may show badges.</summary>
public class UIHeroRedSet : HeroScreen
{
    /// <summary>The changed settings: by hero id, whether the hero may show badges.</summary>
    private readonly JsonTree m_changeValue = new();

    public static void Show() => UIMgr.instance.ShowUI("HeroRedSetUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_changeValue.Clear();
        ShowHeroes();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(ShowHeroes, "heroView.had");
        xButton("btn_ok").SetListener(() =>
        {
            // Settings that were switched back to their current state are skipped.
            foreach (var id in m_changeValue.GetKeys())
                if (RedPoints.GetHeroRedPointOpenState(id) != m_changeValue.GetBool(id))
                    RedPoints.SetHeroRedPointOpenState(id, m_changeValue.GetBool(id));
            CloseUI();
        });
    }

    private void ShowHeroes() => xWidget<XList>("list").Refill(Heroes.SortUnLockHero(), (cell, hero) =>
    {
        var item = cell.Need<XHeroRedItem>();
        cell.Name = hero.GetString("id");
        item.SetParentValue(m_changeValue);
        item.SetHeroId(cell.Name);
    });
}
