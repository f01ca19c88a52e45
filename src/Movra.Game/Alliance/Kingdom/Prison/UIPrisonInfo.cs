namespace Movra.Game;

/// <summary>Who holds the player's own lord, and the gold that he offers for him.</summary>
public class UIPrisonInfo : PrisonScreen
{
    private JsonTree Jail =>
        Store.GetSubJsonTree("lord.jail") is { IsEmpty: false } own ? own : Args.SubTree("lordData.jail");

    public static void Show(JsonTree? lordData) => Open("PrisonInfoUI", "lordData", lordData);

    public override void UpdateUI()
    {
        DrawCaptor();
        OnTap("face", () => UIViewLordInfo.Show(Jail.GetString("uid")));
        OnTap("RewardBtn", () =>
        {
            if (TypedGold() is { } gold)
                City.PrisonReward(gold, WhileOpen(_ => UpdateUI()));
        });
        xWidget<TextInput>("amount").Text = "";
    }

    protected override void OnStart()
    {
        base.OnStart();
        // He may get free or be led elsewhere, or hear what he costs, while this is open.
        Store.SetPropertyChangeEventListener("lord.jail", this, _ =>
        {
            if (!IsActive())
                return;
            if (Store.GetString("lord.jail.uid") == "")
                CloseUI();
            else
                DrawCaptor();
        });
    }

    private void DrawCaptor()
    {
        DrawCaptivity(Object, Jail, CloseUI);
        SetText("pos", Text("Maincity_147", Jail.GetInt("k"), Jail.GetInt("x"), Jail.GetInt("y")));
    }
}
