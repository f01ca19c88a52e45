namespace Movra.Game;

/// <summary>Shows visits to companions one after another, then the child that was born, if any.</summary>
public class UILoverCallRoom : LoverScreen
{
    private const float FadeSeconds = 0.3f;

    private string id = "";
    private bool canClose;

    private List<JsonTree> Calls => Args.GetSubJsonTreeList("list");

    /// <param name="isPaidVisit">Whether the player paid for the visit. Such a visit also raises closeness, and the
    /// companion's page opens again afterwards.</param>
    public static void Show(List<JsonTree> calls, bool isPaidVisit) =>
        Open("LoverCallRoomUI", "list", calls, "addD2", isPaidVisit);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (HasPlayer && Args.GetBool("addD2") && id != "")
            UILoverDetails.Show(id);
        PlayMusic(HallMusic);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("anywhere").SetListener(
            () =>
            {
                if (canClose)
                    CloseUI();
            },
            "NULL");
        CloseOnTap("skipBtn", ShowAllResults);
        CloseOnTap("Close", () =>
        {
            if (!canClose)
                ShowAllResults();
        });
    }

    protected override void Draw()
    {
        GlobalManager.instance.StopBackGroundMusic();
        SetActive("skipBtn", Calls.Count > 1);
        SetActive("newChild", false);
        SetCanClose(false);
        StopAllRoutines();
        if (Calls.Count == 0)
            CloseUI();
        else
            StartRoutine(Play(Calls));
    }

    private void ShowAllResults() =>
        Calls.ForEach(static call => ShowMessage($"{Lovers.NameOf(call.GetString("Id"))} {FormatHearts(call)}"));

    private static string FormatHearts(JsonTree call) => $"{Text("item_name_HEART")} +{Lovers.GetHeartsPerVisit(call)}";

    private void SetCanClose(bool isAllowed)
    {
        canClose = isAllowed;
        SetActive("goOn", isAllowed);
    }

    private IEnumerator Play(List<JsonTree> calls)
    {
        foreach (var (i, call) in calls.Index())
        {
            if (i > 0)
                yield return Wait.Seconds(1);
            yield return ShowVisit(call);
        }
        if (calls[^1].GetInt("Qual") is > 0 and var quality)
        {
            yield return Wait.Seconds(3);
            yield return ShowChild(quality);
        }
        SetCanClose(true);
    }

    private IEnumerator ShowVisit(JsonTree call)
    {
        id = call.GetString("Id");
        var line = LoverController.GetCompanionRow(id).GetString("close_sound");
        foreach (var objectName in (string[])["flower", "nameSp", "talk"])
            SetActive(objectName, false);
        xWidget<XCurtain>("lianzi").Play(closesAtOnce: true, opensAt: 1);
        ShowModel(Figure, Lovers.GetModelName(id));
        SetText("nameLabel", Lovers.NameOf(id));
        SetText("talk", Text(line + Lovers.GetGenderSuffix(id)));
        yield return Wait.Seconds(1);
        var rays = xWidget<RotationTween>("bg");
        Figure.Alpha = 0;
        rays.Restart();
        PlayAtVoiceVolume("sound_JC");
        yield return Wait.Seconds(1);
        rays.Finish();
        rays.ResetToStart();
        SetActive("flower", true);
        yield return Wait.Seconds(1);
        if (Args.GetBool("addD2"))
            ShowMessage($"{Text("lover_12")} +{Lovers.Lover(id).GetInt("D2_offset")}");
        ShowMessage(FormatHearts(call));
        PlayVoice(line);
        Tween.Value(0, 1, FadeSeconds, alpha => Figure.Alpha = alpha, Figure.Object);
        Figure.PlayAnimation("Greet");
        SetActive("nameSp", true);
        SetActive("talk", true);
    }

    private IEnumerator ShowChild(int quality)
    {
        SetActive("newChild", true);
        PlayVoice("sound_Cry");
        SetText("childDesc", NameValue("child_10", Text($"baby_{quality}")));
        if (Lovers.GetChilds() is [.., var newborn])
            ShowChild(xWidget<XModelPreviewer>("newborn"), newborn);
        var pop = xWidget<ScaleTween>("cradle");
        pop.Restart();
        yield return Wait.Seconds(pop.Duration + 1.5f);
        TriggerGuide("NewChild", $"{Lovers.GetChilds().Count}");
    }
}
