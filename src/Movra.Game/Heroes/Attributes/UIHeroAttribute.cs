/*
 * Fills a list with one row per displayable attribute of the hero whose id arrives with the show
 * event. The values come from the hero's "n_cp" set, and PropertyFormatMgr decides which of them
 * appear and how they read.
 */
namespace Movra.Game;

/// <summary>
/// Shows a hero's attributes. For some, also shows what the value means, such as the seconds between attacks.
/// </summary>
public class UIHeroAttribute : HeroScreen
{
    public static void Show(string hero_id) => UIMgr.instance.ShowUI("HeroAttributeUI", JsonTree.Create("id", hero_id));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var id = e.ps.GetString("id");
        // A hero that the player does not own is built from its configuration, and GetHeroProp
        // gives it the "n_cp" set. An owned hero must already have one, as the next line relies on
        // it.
        var hero = Heroes.GetHeroByID(id) ?? HeroController.GetHeroProp(HeroController.GetHeroCfgCopy(id));
        var props = hero.GetSubJsonTree("n_cp")!;
        xWidget<XHeroHead>("head").SetHead(hero);
        xLabel("HeroDesc").SetTextKey(hero.GetString("desc"));
        var names = props.GetKeys().FindAll(static key => PropertyFormatMgr.IsShowProp(key, false));
        xWidget<XList>("AttributeList").Refill(names, (row, key) =>
        {
            var rate = PropertyFormatMgr.GetPropRate(key, props.GetFloat(key), hero.GetInt("lv"));
            row.GetWidget<Label>("name").Text = "[A45D1D]" + Text(key);
            row.GetWidget<Label>("value").Text =
                $"[A45D1D]{NumberFormat.Grouped(PropertyFormatMgr.FormatPropValue(key, props.GetFloat(key)))}[-]";
            // A rate of "" or "0" blanks the label, so that no empty or meaningless brackets
            // appear.
            row.GetWidget<Label>("rate").Text = rate is "" or "0" ? "" : $"[057000]({rate})[-]";
        });
        xButton("AttributeDetailBtn").SetListener(UIHeroAttributeRule.Show);
    }
}
