namespace Movra.Game;

/// <summary>The units of both sides of a battle with their power and properties.</summary>
[RequiresChild("aPlayer", typeof(XList))]
[RequiresChild("bPlayer", typeof(XList))]
public class UICombatStatInfo : CampaignScreen
{
    public static void Show(bool win) => UIMgr.instance.ShowUI("CombatStatInfoUI", JsonTree.Create("win", win));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var battle = GlobalManager.instance.currentBattleState;
        ShowSide("a", battle?.aPlayer, battle?.aPlayerCamp, e.ps.GetBool("win"));
        ShowSide("b", battle?.bPlayer, battle?.bPlayerCamp, !e.ps.GetBool("win"));
        OnTap("Playback", static () => PlaybackMgr.instance.WatchAgain());
    }

    private static void ShowUnit(SceneObject card, JsonTree unit)
    {
        var (values, level) = (unit.GetSubJsonTree("n_cp", JsonTree.Empty)!, unit.GetInt("level"));
        card.SetText("power", $"{HeroController.GetHeroSword(values, level):N0}");
        card.GetWidget<XZubViewBox>("vb").SetHero(new JsonTree { prototype = unit, ["lv"] = level });
        var names = values.GetKeys().FindAll(
            name => PropertyFormatMgr.IsShowProp(name, false)
                && !PropertyFormatMgr.IsValueTooSmall(name, false, values.GetFloat(name)));
        PropertyFormatMgr.SortPropNameList(names);
        card.GetWidget<XList>("prop").Refill(names, (row, name) =>
        {
            var rate = PropertyFormatMgr.GetPropRate(name, values.GetFloat(name), level);
            row.GetWidget<Label>("name").SetTextKey(name);
            row.GetWidget<Label>("value").Text = NumberFormat.Grouped(
                PropertyFormatMgr.FormatPropValue(name, values.GetFloat(name), false, false));
            row.GetWidget<Label>("add").Text = rate == "" ? "" : $"({rate})";
        });
    }

    private void ShowSide(string key, SceneObject? side, string? camp, bool hasWon)
    {
        var lord = side == null ? JsonTree.Empty : side.GetPropController().m_jsonTree;
        xWidget<UILocalizeSprite>(key).key = hasWon ? "image_win" : "image_lose";
        xLabel(key).Text = Markup.Escape(
            lord.GetString("name") is { Length: > 0 } name ? name : lord.GetString("lord.name"));
        var units = GlobalManager.instance.currentBattleState?.HeroPropListCopy.Values.Where(unit =>
            unit.GetString("camp") == camp);
        xWidget<XList>(key + "Player").Refill([.. units ?? []], ShowUnit);
    }
}
