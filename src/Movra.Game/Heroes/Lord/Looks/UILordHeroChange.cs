/*
 * Shows the lord's current hero, the candidate and a sorted list of the player's heroes. A tap
 * goes through OnTapHero, which either refuses with a message or hands the id to SelectHero; the
 * change button then sends the stored id. An empty id means that nothing is selected, which is the
 * state on each show. Closing notifies two other screens.
 */
namespace Movra.Game;

/// <summary>Lets the player select the hero who represents the lord.</summary>
public class UILordHeroChange : LordScreen
{
    private string m_cur_select_hero = "";

    private static JsonTree? Companions => Store.GetSubJsonTree("ladyInfo.PYList");

    public static void Show() => Open("LordHeroChangeUI");

    /// <summary>
    /// Whether a hero guards a companion. The first companion, "MM1", doesn't count, because the lord's own hero always
    /// guards her.
    /// </summary>
    public static bool IsGuardHero(JsonTree? PYList, string heroId) =>
        heroId.Length > 0
            && PYList.SubTrees()
                .Any(companion => companion.Key != "MM1" && companion.Row.GetString("GuardHeroID") == heroId);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SelectHero("");
        ShowHeroes();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent("LordGuardHeroUI", "UpdateUI");
        UIMgr.instance.OnEvent("LoverDetailsUI", "UpdateInfo", XEvent.Empty);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Redraws the current hero and the list, but leaves the selection and its panel as they
        // are.
        RedrawOn(ShowHeroes, "heroView.had");
        OnTap("ChangeBtn", () => Lord.ChangeAvatar(m_cur_select_hero, _ => CloseUI()));
    }

    private void ShowHeroes()
    {
        ShowHeroPanel(xSubObject("OldHeroBg"), Heroes.GetHeroByID(Lord.lordHero));
        List("HeroList")
            .Fill(Heroes.GetOwnHeros(static _ => true).Order(Comparer<JsonTree>.Create(Heroes.SortHeroNormal)),
                (cell, hero) =>
                {
                    var id = hero.GetString("id");
                    var portrait = cell.NeedInChildren<XHeroHead>();
                    cell.Name = id;
                    // Has to come before the check below: the guard sprite is set only if
                    // LordState is inactive after this call, so a state shown here takes
                    // precedence.
                    portrait.SetHead(hero, show_lord_state: true);
                    if (!portrait.LordState!.Object.ActiveSelf && IsGuardHero(Companions, id))
                        cell.SetSpriteOrHide("lord_state", "image_shouhu");
                    cell.SetListener(() => OnTapHero(hero));
                });
    }

    private static void ShowHeroPanel(SceneObject panel, JsonTree? hero)
    {
        var portrait = panel.GetWidget<XHeroHead>("vb");
        // Without a hero, the details are hidden and the portrait is cleared, so nothing of a
        // previously shown hero remains.
        panel.SetActive("info", hero is not null);
        if (hero is null)
        {
            portrait.Clear();
            return;
        }
        portrait.SetHead(hero);
        // The [-] ends the colour that the quality's tag starts.
        panel.SetText("HeroName",
            $"{XColorTable.HeroQualityToBBCode(hero.GetInt("quality"))}{Text(hero.GetString("name"))}[-]");
        panel.SetText("hero_sword", $"{hero.GetInt("sword"):N0}");
        panel.SetText("HeroDesc", $"{HeroController.GetHeroArmyLimit(hero):N0}");
    }

    private void OnTapHero(JsonTree hero)
    {
        var id = hero.GetString("id");
        // The first condition that holds decides the message. The lord's current hero is refused
        // here only while his id is also the lord's head and lordHead is false; otherwise he goes
        // through the remaining checks like other heroes.
        if (id == Lord.lordHero && id == Lord.head && !Lord.lordHead)
            ShowMessage("msg_lord_cant_choose");
        else if (hero.GetInt("march") == 1)
            ShowMessage("teleport_function_73");
        else if (IsGuardHero(Companions, id))
            ShowMessage("msg_hero_garde2", withIcon: true);
        else
            SelectHero(id);
    }

    private void SelectHero(string id)
    {
        m_cur_select_hero = id;
        ShowHeroPanel(xSubObject("NewHeroBg"), id.Length > 0 ? Heroes.GetHeroByID(id) : null);
        SetActive("NuillTip", id.Length == 0);
        // The change handler sends the stored id as it is, so the button is enabled only with a
        // selection.
        xButton("ChangeBtn").SetEnabled(id.Length > 0);
    }
}
