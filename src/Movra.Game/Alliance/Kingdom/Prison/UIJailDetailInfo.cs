/*
 * Draws the prisoner record passed in the screen's arguments and offers three actions, each of
 * which sends a City request and ends in CloseAndNotify, which closes the screen and then calls
 * the opener's callback. When jail_num changes, Refresh requests the list of prisoners again and
 * looks this one up by uidk. If he is found, his captivity is redrawn; if he is gone, the screen
 * closes in the same way as after an action.
 */
namespace Movra.Game;

/// <summary>Shows one prisoner. The player can demand a ransom, release him or execute him.</summary>
public class UIJailDetailInfo : PrisonScreen
{
    private const int AwaitingExecution = 2, ReadyForExecution = 4;

    private JsonTree Prisoner => Args.SubTree("prisoner");

    /// <param name="changed">Called after the screen has closed because the prisoner's situation has changed.</param>
    public static void Show(JsonTree prisoner, StdCallbackFunc changed) =>
        Open("JailDetailInfoUI", "prisoner", prisoner, "cb", changed);

    public override void UpdateUI()
    {
        var uid = Prisoner.GetString("uidk");
        var name = UnionTexts.Escaped(Prisoner, "name");
        var state = Prisoner.GetInt("state");
        DrawCaptivity(Object, Prisoner, CloseAndNotify);
        // A reward of 0 or less leaves the field empty, while 500 fills in "500".
        xWidget<TextInput>("amount").Text = Prisoner.GetInt("reward") is > 0 and var offer
            ? offer.ToString(CultureInfo.InvariantCulture)
            : "";
        OnTap("RansomBtn", () =>
        {
            if (ReadGoldAmount() is { } gold)
                City.PrisonRansom(uid, gold, _ => CloseAndNotify());
        });
        OnTap("ReleaseBtn",
            () => ShowConfirm(Text("prison_release_ask"), "word_ok", () =>
                City.PrisonRelease(uid, _ => CloseAndNotify())));
        // State 2 goes through UIResetLordGenius and sends PrisonSkill with 1; state 4 asks for
        // confirmation and sends 0. Other states pass null instead of an action.
        Object.ShowActionButton("KillBtn", "btn_chengse", Text("prison_execute"), state switch
        {
            AwaitingExecution => () =>
                UIResetLordGenius.Show("FLASH_KILL", "FLASH_KILL", () =>
                    City.PrisonSkill(uid, 1, _ => CloseAndNotify())),
            ReadyForExecution => () =>
                ShowConfirm(Text("prison_execute_ask", name), "word_ok", () =>
                    City.PrisonSkill(uid, 0, _ => CloseAndNotify())),
            _ => null,
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Refresh, "jail_num");
    }

    /// <summary>
    /// Leaves UpdateUI out on purpose of the redraw, since that would reset the amount field while
    /// the player may be typing.
    /// </summary>
    private void Refresh() => City.PrisonView(WhileOpen(reply =>
    {
        if (reply.GetSubJsonTreeList("jailList")
            .Find(prisoner => prisoner.GetString("uidk") == Prisoner.GetString("uidk")) is { } prisoner)
            DrawCaptivity(Object, prisoner, CloseAndNotify);
        else
            CloseAndNotify();
    }));

    private void CloseAndNotify()
    {
        CloseUI();
        (Args.GetObject("cb") as StdCallbackFunc)?.Invoke();
    }
}
