/*
 * Lets the player spend experience items on one hero in two steps that share a screen. Draw shows
 * the item selection, and UpdateUseUI switches to the "use" part once an item is owned and the
 * hero can take experience. From then on the slider and the buttons change m_count through
 * ShowCount and SetCount, within the limit maxCount. The confirm button sends the item and the
 * count to the hero controller, and the screen closes in the callback.
 */
namespace Movra.Game;

/// <summary>Gives experience items to one hero. The player first chooses the item, then the number.</summary>
public class UIAddHeroExp : HeroDialog
{
    private string use_item_id = "";
    private int maxCount;
    private int m_count;

    /// <summary>The experience that the hero can still receive.</summary>
    private int canAddExp;

    private string HeroId => Args.GetString("hero_id");

    private JsonTree m_hero => Heroes.GetHeroByID(HeroId) ?? [];

    private Slider m_slider => xWidget<Slider>("use");

    /// <summary>
    /// Rounds up, so the last item may be partly wasted: with 250 experience to fill and 100 per
    /// item, (250 + 99) / 100 gives 3, unless the player owns fewer. The divisor is at least 1.
    /// </summary>
    private int MaxUsable =>
        Math.Min(Items.GetItemCount(use_item_id), (canAddExp + item_can_get_exp - 1) / item_can_get_exp);

    /// <summary>The experience that one item gives.</summary>
    private int item_can_get_exp => Math.Max(1, Row("item", use_item_id).GetInt("effect.hero_exp"));

    public static void Show(string hero_id) =>
        UIMgr.instance.ShowUI("AddHeroExpUI", JsonTree.Create("hero_id", hero_id));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(OnBagChanged, BagPath);
        // While the slider moves, the count is just displayed, cut down to a whole number: 0.5 of
        // 3 items gives 1. Releasing it calls SetCount, which moves the slider to 1/3 and works
        // out the gain.
        m_slider.Handlers.Add(value => ShowCount((int)(value * maxCount)));
        m_slider.Released = () => SetCount(m_count);
        OnTap("add", () => SetCount(m_count + 1));
        OnTap("reduce", () => SetCount(m_count - 1));
        OnTap("btn", () =>
        {
            if (m_count >= 1)
                Heroes.AddHeroExp(HeroId, JsonTree.Create(use_item_id, m_count), () =>
                {
                    CloseUI();
                    RefreshHero();
                });
        });
    }

    protected override void Draw()
    {
        var hero = m_hero;
        var top = xSubObject("top");
        xWidget<XZubViewBox>("top/vb").SetHero(hero);
        List("starList").Resize(hero.GetInt("star"));
        top.SetText("name", $"{Text(hero.GetString("name"))} Lv.{hero.GetInt("lv")}");
        top.ShowExp(hero.GetInt("lv"), hero.GetInt("exp"));
        SetText("addLvLbl", "");
        SetText("addExpLbl", "");
        SetActive("use", false);
        SetActive("select", true);
        List("select").Fill(Items.GetItemIDsByType((int)enItemType.HERO_EXP), (cell, id) =>
        {
            var box = cell.Need<XZubViewBox>();
            cell.Name = id;
            box.showTip = false;
            box.SetItem(id, Items.GetItemCount(id));
            cell.SetListener(() => UpdateUseUI(id));
        });
    }

    private void UpdateUseUI(string item)
    {
        canAddExp = Heroes.GetHeroCanAddExp(HeroId);
        if (Items.GetItemCount(item) < 1)
        {
            UIGetItem.Show("Item", item, Draw);
        }
        else if (canAddExp <= 0)
        {
            ShowMessage("exp_tips1");
        }
        else
        {
            // MaxUsable reads use_item_id and canAddExp, so both must be set first. The two checks
            // above make maxCount at least 1, which SetCount needs as a divisor.
            use_item_id = item;
            maxCount = MaxUsable;
            SetActive("select", false);
            SetActive("use", true);
            SetCount(maxCount);
        }
    }

    private void OnBagChanged()
    {
        // Returns to the selection when no item is being used or none is left to use. Otherwise
        // the chosen count stays, clamped to the new maximum.
        if (!xSubObject("use").ActiveSelf || MaxUsable < 1)
        {
            Draw();
            return;
        }
        maxCount = MaxUsable;
        SetCount(m_count);
    }

    private void SetCount(int count)
    {
        ShowCount(Math.Clamp(count, 0, maxCount));
        m_slider.SetSilently((float)m_count / maxCount);
        // Multiplies as long to avoid an overflow, then caps the gain at what the hero can
        // receive: 3 items of 100 with 250 to fill add 250. The level gain compares the level for
        // the new total experience with the current one.
        var gain = (int)Math.Min((long)m_count * item_can_get_exp, canAddExp);
        var levels = HeroController.GetLevelByExp(m_hero.GetInt("exp") + gain) - m_hero.GetInt("lv");
        SetText("addLvLbl", levels >= 1 ? $"+{levels}" : "");
        SetText("addExpLbl", gain >= 1 ? $"+{gain:N0}" : "");
    }

    /// <summary>
    /// Also stores the count in m_count, which SetCount and the confirm button read afterwards.
    /// </summary>
    private void ShowCount(int count) =>
        SetText("useLbl", NameValue("word_number", NumberFormat.Fraction(m_count = count, maxCount)));
}
