namespace Movra.Game;

/// <summary>Alliances to join: the strongest, or those that a search finds.</summary>
public class UIStrongestUnionList : XUnionUI
{
    public const string Screen = "StrongestUnionListUI";

    private const int page = 1;

    private string lang = "";

    protected override bool IsForOutsiders => true;

    private TextInput Wanted => xWidget<TextInput>("UnionName");

    public static void Show() => Open(Screen);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Recommend();
        Poll(() =>
        {
            // What was searched for stays.
            if (Wanted.Text == "" && lang == "")
                Union.GetJoinUnionListInfo(page, 2, WhileOpen(reply => Draw(reply.GetSubJsonTreeList("rank"))));
        });
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        xWidget<XList>("UnionList").Clear();
        Wanted.Text = "";
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("UnionLanguage", () => UISelectLanguage.ShowSelectUnionLanguage(
            answer => ChooseLanguage(UnionTexts.LanguageCode(answer.GetString("lang")) ?? lang)));
        OnTap("ClearLang", () => ChooseLanguage(""));
        OnTap("searchBtn", Search);
        Wanted.Submitted = _ => Search();
        OnTap("CreatUnionBtn", UICreatStrongestUnion.Show);
    }

    private void ChooseLanguage(string code)
    {
        lang = code;
        SetActive("ClearLang", code != "");
        SetText("UnionLanguage", code == "" ? Text("clan_search_4") : UnionTexts.Language(code));
    }

    private void Recommend()
    {
        ChooseLanguage("");
        Union.GetJoinUnionListInfo(page, 2, reply => ShowUnions(reply.GetSubJsonTreeList("rank")));
    }

    private void Search()
    {
        if (Wanted.Text == "" && lang == "")
            Recommend();
        else
            Union.LanguageSearchUnion(Wanted.Text, lang, page,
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
        var waits = union.GetString("wait") == "1";
        var (isTooWeak, hasApplied) = (Lord.sword < union.GetInt("power_limit"), waits && union.GetInt("join") != 0);
        row.SetText("name", UnionTexts.KingdomMark(union, "S") + UnionTexts.Tagged(union));
        row.SetText("power", UnionTexts.Amount(union, "g_sword"));
        row.SetText("MemberNum", UnionTexts.Seats(union));
        SetFlag(row, "LanguageIcon", union.GetString("country_code"));
        row.SetText("languageName", UnionTexts.Language(union.GetString("lang")));
        row.SetSprite("UnionIcon", union.GetString("g_img"));
        row.SetActive("PowerBtn", isTooWeak);
        row.SetText("PowerValue", UnionTexts.Amount(union, "power_limit"));
        row.SetActive("JoinBtn", !isTooWeak);
        SetJoinLook(row, waits, hasApplied);
        row.OnTap("JoinBtn", hasApplied ? () => Union.CancelJoinUnion(gid, _ => Leave()) : () => Join(gid));
        row.SetListener(() => UIOthersStrongestUnion.Show(gid, true, false));
    }

    private void Join(string gid) => Union.JoinUnion(gid, (error, _) =>
    {
        if (error != "ok")
        {
            Recommend();
            return;
        }
        ShowMessage(Union.JoinNotice);
        Leave();
    });

    private void Leave()
    {
        CloseUI();
        UIStrongestUnion.Show();
    }
}
