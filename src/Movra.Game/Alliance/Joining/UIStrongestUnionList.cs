/*
 * Fills one list from two requests: the ranking by power, or a search by name and language. The
 * ranking applies when both the search text and lang are empty. Answers to the player's own
 * actions go through ShowUnions, which also scrolls back to the top, while the poll calls Draw
 * directly and leaves the scroll position alone. Joining or cancelling an application leads on to
 * UIStrongestUnion.
 */
namespace Movra.Game;

/// <summary>Lists alliances to join: the strongest ones, or the results of a search.</summary>
public class UIStrongestUnionList : XUnionUI
{
    public const string Screen = "StrongestUnionListUI";

    private const int FirstPage = 1;

    /// <summary>
    /// The code of the language to search in; empty if none is chosen. Change it through
    /// ChooseLanguage, which keeps the label and the clear button in step.
    /// </summary>
    private string lang = "";

    protected override bool IsForOutsiders => true;

    private TextInput SearchInput => xWidget<TextInput>("UnionName");

    public static void Show() => Open(Screen);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        ShowStrongest();
        Poll(() =>
        {
            // Refreshes only the list of the strongest alliances, not search results.
            if (SearchInput.Text == "" && lang == "")
                Union.GetJoinUnionListInfo(FirstPage, 2, WhileOpen(reply => Draw(reply.GetSubJsonTreeList("rank"))));
        });
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        xWidget<XList>("UnionList").Clear();
        // OnShow resets only the language, so the text has to be emptied here. Text left over
        // would stop the poll from refreshing the ranking at the next opening.
        SearchInput.Text = "";
    }

    protected override void OnStart()
    {
        base.OnStart();
        // An answer that matches no known language keeps the current choice.
        OnTap("UnionLanguage", () => UISelectLanguage.ShowSelectUnionLanguage(
            answer => ChooseLanguage(UnionTexts.FindLanguageCode(answer.GetString("lang")) ?? lang)));
        OnTap("ClearLang", () => ChooseLanguage(""));
        OnTap("searchBtn", Search);
        SearchInput.Submitted = _ => Search();
        OnTap("CreatUnionBtn", UICreatStrongestUnion.Show);
    }

    private void ChooseLanguage(string code)
    {
        lang = code;
        SetActive("ClearLang", code != "");
        SetText("UnionLanguage", code == "" ? Text("clan_search_4") : UnionTexts.GetLanguageName(code));
    }

    private void ShowStrongest()
    {
        ChooseLanguage("");
        Union.GetJoinUnionListInfo(FirstPage, 2, reply => ShowUnions(reply.GetSubJsonTreeList("rank")));
    }

    private void Search()
    {
        if (SearchInput.Text == "" && lang == "")
            ShowStrongest();
        else
            Union.LanguageSearchUnion(SearchInput.Text, lang, FirstPage,
                reply => ShowUnions(reply.GetSubJsonTreeList("group_arr")));
    }

    private void ShowUnions(List<JsonTree> unions)
    {
        Draw(unions);
        xWidget<ScrollView>("scroll").ResetPosition();
    }

    private void Draw(List<JsonTree> unions)
    {
        SetActive("Tip", unions.Count == 0);
        xWidget<XList>("UnionList").Refill(unions, Draw);
    }

    private void Draw(SceneObject row, JsonTree union)
    {
        var gid = union.GetString("gid");
        var needsApproval = union.GetString("wait") == "1";
        // Power equal to the limit is enough: with a limit of 1000, a lord with 999 is too weak
        // and sees the limit in place of the join button. An application counts only where
        // approval is needed.
        var (isTooWeak, hasApplied) =
            (Lord.sword < union.GetInt("power_limit"), needsApproval && union.GetInt("join") != 0);
        row.SetText("name", UnionTexts.FormatKingdomPrefix(union, "S") + UnionTexts.FormatTaggedName(union));
        row.SetText("power", UnionTexts.FormatAmount(union, "g_sword"));
        row.SetText("MemberNum", UnionTexts.FormatMemberCount(union));
        SetFlag(row, "LanguageIcon", union.GetString("country_code"));
        row.SetText("languageName", UnionTexts.GetLanguageName(union.GetString("lang")));
        row.SetSprite("UnionIcon", union.GetString("g_img"));
        row.SetActive("PowerBtn", isTooWeak);
        row.SetText("PowerValue", UnionTexts.FormatAmount(union, "power_limit"));
        row.SetActive("JoinBtn", !isTooWeak);
        SetJoinButton(row, needsApproval, hasApplied);
        // The same button cancels an application that is already waiting, and otherwise joins or
        // applies.
        row.OnTap("JoinBtn", hasApplied ? () => Union.CancelJoinUnion(gid, _ => ShowOwnUnion()) : () => Join(gid));
        row.SetListener(() => UIOthersStrongestUnion.Show(gid, true, false));
    }

    /// <summary>
    /// Uses the overload that also calls back on failure, so that the list is loaded again after a
    /// refusal. JoinUnion has already shown the error message by then.
    /// </summary>
    private void Join(string gid) => Union.JoinUnion(gid, (code, _) =>
    {
        if (code != "ok")
        {
            ShowStrongest();
            return;
        }
        // JoinUnion runs OnJoined before this callback, so the key is chosen after the reply's
        // group data has been added.
        ShowMessage(Union.JoinMessageKey);
        ShowOwnUnion();
    });

    private void ShowOwnUnion()
    {
        CloseUI();
        UIStrongestUnion.Show();
    }
}
