namespace Movra.Game;

/// <summary>Who holds the player's own lord, and the gold that he offers for him.</summary>
[RequiresChild("amount", typeof(TextInput))]
public class UIPrisonInfo : PrisonScreen
{
    public static void Show(JsonTree? lordData) => Open("PrisonInfoUI", "lordData", lordData);

    public override void UpdateUI()
    {
        var jail = Store.GetSubJsonTree("lord.jail") is { IsEmpty: false } own ? own : Args.Branch("lordData.jail");
        DrawCaptivity(Object, jail, CloseUI);
        Put("pos", Text("Maincity_147", jail.GetInt("k"), jail.GetInt("x"), jail.GetInt("y")));
        OnTap("face", () => UIViewLordInfo.Show(jail.GetString("uid")));
        OnTap("RewardBtn", () =>
        {
            if (TypedGold() is { } gold)
                City.PrisonReward(gold, WhileOpen(_ => UpdateUI()));
        });
        xWidget<TextInput>("amount").Text = "";
    }
}
