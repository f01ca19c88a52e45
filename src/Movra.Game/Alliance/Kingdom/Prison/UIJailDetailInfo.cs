namespace Movra.Game;

/// <summary>One prisoner: his ransom, his release or his execution.</summary>
public class UIJailDetailInfo : PrisonScreen
{
    private const int Awaiting = 2, Doomed = 4;

    private JsonTree Prisoner => Args.SubTree("prisoner");

    /// <param name="changed">Hears when he has been dealt with.</param>
    public static void Show(JsonTree prisoner, StdCallbackFunc changed) =>
        Open("JailDetailInfoUI", "prisoner", prisoner, "cb", changed);

    public override void UpdateUI()
    {
        var uid = Prisoner.GetString("uidk");
        var name = UnionTexts.Escaped(Prisoner, "name");
        var state = Prisoner.GetInt("state");
        DrawCaptivity(Object, Prisoner, Leave);
        xWidget<TextInput>("amount").Text = Prisoner.GetInt("reward") is > 0 and var offer
            ? offer.ToString(CultureInfo.InvariantCulture)
            : "";
        OnTap("RansomBtn", () =>
        {
            if (TypedGold() is { } gold)
                City.PrisonRansom(uid, gold, _ => Leave());
        });
        OnTap("ReleaseBtn",
            () => ShowConfirm(Text("prison_release_ask"), "word_ok", () => City.PrisonRelease(uid, _ => Leave())));
        Object.ShowActionButton("KillBtn", "btn_chengse", Text("prison_execute"), state switch
        {
            Awaiting => () =>
                UIResetLordGenius.Show("FLASH_KILL", "FLASH_KILL", () => City.PrisonSkill(uid, 1, _ => Leave())),
            Doomed => () =>
                ShowConfirm(Text("prison_execute_ask", name), "word_ok", () => City.PrisonSkill(uid, 0, _ => Leave())),
            _ => null,
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Follow, "jail_num");
    }

    private void Follow() => City.PrisonView(WhileOpen(reply =>
    {
        if (reply.GetSubJsonTreeList("jailList")
            .Find(held => held.GetString("uidk") == Prisoner.GetString("uidk")) is { } held)
            DrawCaptivity(Object, held, Leave);
        else
            Leave();
    }));

    private void Leave()
    {
        CloseUI();
        (Args.GetObject("cb") as StdCallbackFunc)?.Invoke();
    }
}
