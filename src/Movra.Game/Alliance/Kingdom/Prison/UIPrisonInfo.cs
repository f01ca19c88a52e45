namespace Movra.Game;

/// <summary>Shows who holds the player's lord prisoner, and lets the player offer gold for his release.</summary>
public class UIPrisonInfo : PrisonScreen
{
    private JsonTree PrisonRecord =>
        Store.GetSubJsonTree("lord.jail") is { IsEmpty: false } own ? own : Args.SubTree("lordData.jail");

    public static void Show(JsonTree? lordData) => Open("PrisonInfoUI", "lordData", lordData);

    public override void UpdateUI()
    {
        DrawCaptor();
        OnTap("face", () => UIViewLordInfo.Show(PrisonRecord.GetString("uid")));
        OnTap("RewardBtn", () =>
        {
            if (ReadGoldAmount() is { } gold)
                City.PrisonReward(gold, WhileOpen(_ => UpdateUI()));
        });
        xWidget<TextInput>("amount").Text = "";
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Redraws the screen when the lord has been moved or his ransom has changed, and closes it when he is free.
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
        DrawCaptivity(Object, PrisonRecord, CloseUI);
        SetText("pos",
            Text("Maincity_147", PrisonRecord.GetInt("k"), PrisonRecord.GetInt("x"), PrisonRecord.GetInt("y")));
    }
}
