namespace Movra.Game;

/// <summary>
/// Shows the damage that each unit dealt and took in a battle, and its healing. The bars are relative to the highest
/// value of both sides.
/// </summary>
public class UICombatStat : CampaignScreen
{
    private static readonly (string Counter, string Widget)[] s_columns = [("dmg", "attack"), ("heal", "heal"),
        ("be_dmg", "beDamage")];

    public static void ShowUI(JsonTree stat) => UIMgr.instance.ShowUI("CombatStatUI", stat);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Hides the replay button in the city, because the battles shown there can't be replayed.
        SetActive("Playback", GlobalManager.instance.currentState?.name != "City");
        List<JsonTree> all = [.. UnitsOf(e.ps, "1"), .. UnitsOf(e.ps, "2")];
        var maxValues = Array.ConvertAll(s_columns,
            column => all.Select(unit => unit.GetInt(column.Counter + ".val")).Append(1).Max());
        var (ownSide, otherSide) = e.ps.GetString("2.uid") == Lord.uid ? ("2", "1") : ("1", "2");
        ShowSide(xSubObject("combatStatTeamPanel1"), e.ps, ownSide, maxValues);
        ShowSide(xSubObject("combatStatTeamPanel2"), e.ps, otherSide, maxValues);
        xSubObject("combatStatTeamPanel1").GetComponentInParent<ScrollView>()!.ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Playback", () =>
        {
            CloseUI();
            // Keeps the result screen open if no replay starts, because that screen is the only way out of the battle.
            if (!PlaybackMgr.instance.WatchAgain())
                return;
            UIMgr.instance.OnEvent(UILevelCombatSuccess.Screen, nameof(ResultScreen.OnCustomClose));
            UIMgr.instance.OnEvent(UILevelCombatFail.Screen, nameof(ResultScreen.OnCustomClose));
        });
    }

    private static List<JsonTree> UnitsOf(JsonTree stat, string side) =>
        [.. stat.GetSubJsonTree(side + ".hero", JsonTree.Empty)!.Values.OfType<JsonTree>()];

    private static void ShowSide(SceneObject panel, JsonTree stat, string side, int[] maxValues)
    {
        panel.GetWidget<UILocalizeSprite>("result").key = stat.GetString("winner") == side ? "image_win" : "image_lose";
        panel.GetWidget<XTextureWithMask>("playerIcon").SetTextureBySpriteName(stat.GetString(side + ".head"));
        panel.GetWidget<Label>("playerName").Text = Markup.Escape(Text(stat.GetString(side + ".name")));
        panel.GetWidget<XList>("heros").Refill(UnitsOf(stat, side), (row, unit) =>
        {
            var hero = ConfigManager.GetConfig("hero", unit.GetString("id"));
            var portrait = JsonTree.Create(
                "id", unit.GetString("id"), "lv", unit.GetInt(hero is null ? "level_show" : "lv"),
                "star", unit.GetInt("star"), "quality", unit.GetInt("quality"));
            portrait.prototype = hero ?? ConfigManager.GetConfig("monster", unit.GetString("id"));
            row.GetWidget<XHeroHead>("heroHead").SetHead(portrait, show_march: false, checkHeroInLan: false);
            foreach (var (i, (counter, widget)) in s_columns.Index())
            {
                var value = unit.GetInt(counter + ".val");
                row.GetWidget<Label>(widget + "Value").Text = LocalizationMgr.FormatNumberByResource(value);
                row.GetWidget<XSmoothSlideBar>(widget + "ProcessBar").SetTargetValue((float)value / maxValues[i], true);
            }
        });
    }
}
