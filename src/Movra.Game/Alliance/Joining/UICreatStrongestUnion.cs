/*
 * Collects the choices for a new alliance and sends them in one request. OnStart sets the defaults
 * and binds the inputs; ChooseLanguage and ChangeCrest then update a field together with its
 * widget, and the create button reads the values when it is tapped. The callback closes this
 * screen and the list beneath it before it opens the new alliance.
 */
namespace Movra.Game;

/// <summary>Founds an alliance. The player chooses its name, tag, crest and language, and who may join.</summary>
public class UICreatStrongestUnion : XUnionUI
{
    private const string English = "en";

    private string chosenLanguage = English;
    private int crestIndex;

    protected override bool IsForOutsiders => true;

    private static int crestCount => ConfigManager.GetConfig("union")?.GetSubJsonTree("Flag_colour")?.Count ?? 6;

    private UIToggleEx toggle => xWidget<UIToggleEx>("SelectNoticToggle");

    /// <summary>
    /// The index starts at 0 but the sprite names at 1, so index 0 gives BAN1.
    /// </summary>
    private string Crest => $"BAN{crestIndex + 1}";

    public static void Show()
    {
        if (IsInCrossServerEvent)
            ShowMessage("transmission_rule1");
        else
            Open("CreatStrongestUnionUI");
    }

    protected override void OnStart()
    {
        base.OnStart();
        toggle.SetTab("1");
        SetText("D_Num", ConfigManager.GetConfig("union")?.GetInt("diamond") ?? 0);
        ChooseLanguage(LocalizationMgr.languageShortCode);
        // Greyed if the game already runs in English, because both choices of the button would
        // then be the same.
        xWidget<Widget>("langBtn").SetGrey(LocalizationMgr.languageShortCode == English);
        // crestIndex is still 0 here, so the random number of steps is also the index chosen, from
        // 0 to crestCount - 1.
        ChangeCrest(GlobalManager.random.Next(crestCount));
        OnTap("langBtn", () => ChooseLanguage(chosenLanguage == English ? LocalizationMgr.languageShortCode : English));
        OnTap("btn_pre", () => ChangeCrest(-1));
        OnTap("btn_next", () => ChangeCrest(1));
        var name = BindNameCheck("InputeName", "checkLbl", Union.CheckName);
        var tag = BindNameCheck("InputeShortName", "checkLbl_1", Union.CheckShortName);
        OnTap("CreatUnionBtn",
            () => Union.CreateUnion(name.Text, tag.Text, toggle.currentTab!.Name, chosenLanguage, Crest, _ =>
            {
                CloseUI();
                Close(UIStrongestUnionList.Screen);
                UIStrongestUnion.Show();
            }));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xWidget<XNameCheck>("checkLbl").ShowResult(XNameCheck.NoResult);
        xWidget<XNameCheck>("checkLbl_1").ShowResult(XNameCheck.NoResult);
        xWidget<TextInput>("InputeName").Focus();
    }

    private TextInput BindNameCheck(string inputName, string checkName, Action<string, UIEventCallback> sendCheck)
    {
        var (input, check) = (xWidget<TextInput>(inputName), xWidget<XNameCheck>(checkName));
        input.Handlers.Add(text =>
        {
            // Text below the minimum length is judged here without asking the server. An emptied
            // input removes the mark instead of showing an error.
            if (text.Length < XNameCheck.MinLength)
                check.ShowResult(text == "" ? XNameCheck.NoResult : XNameCheck.TooShortOrTaken);
            else
                check.ScheduleCheck(answer => sendCheck(text, answer));
        });
        return input;
    }

    private void ChooseLanguage(string code)
    {
        chosenLanguage = code;
        SetText("CurLanguageType", UnionTexts.GetLanguageName(code));
    }

    private void ChangeCrest(int steps)
    {
        // Adding crestCount keeps the sum from being negative, as % in C# keeps the sign. With 6
        // crests, a step of -1 from index 0 gives 5, and a step of 1 from index 5 gives 0.
        crestIndex = (crestIndex + steps + crestCount) % crestCount;
        xWidget<Sprite>("UnionIcon").SetSpriteName(Crest);
    }
}
